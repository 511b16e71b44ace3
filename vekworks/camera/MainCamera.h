#pragma once
#include "engine/picture/Camera.h"
#include "vekworks/camera/CameraShake.h"
#include "vekworks/camera/FadingCamera.h"
#include "vekworks/camera/SplitView.h"
#include "vekworks/camera/ViewBlend.h"

namespace Engine {
class AudioListener;
}

namespace Vek {

class _Camera;
class PlayerData;

ENUMERATION(MainCameraForwardDirection, MainCameraComponent, CameraComponent)

/// The camera that the player looks through. It copies the view of a game camera, blends from one to another, and
/// knows which part of the screen shows the game.
class MainCamera : public FadingCamera {
public:
    COMPONENT(MainCamera)

    FIELD(MainCameraForwardDirection, forwardDirection, MainCameraForwardDirection::MainCameraComponent);

    Engine::Camera* Camera() const;
    Engine::AudioListener* AudioListener() const;
    void Enable();
    void Disable();
    bool IsEnabled() const;
    void SetCameraTag(const std::string& tag);
    void SetAudioState(bool state);

    void OnInitGameEngine(bool hideWhileLoading = true);
    void _LateUpdate();  // once a frame, after everything has moved
    void DrawStatus() const;

    // ---- The view (MainCamera.cpp)

    Engine::Ref<_Camera> attachedCamera;
    Engine::Ref<_Camera> lastNavCamera, lastNavCamera2;  // the last two used in gameplay, newest first

    /// With `snapCamera`, the new camera first jumps to its target, unless there is a transition. With
    /// `retainPreviousSpeed`, the transition starts from the old camera's moving view instead of its last one.
    void SetGameCamera(_Camera* newCamera, float transitionTime = 0, MoveMethod moveMethod = MoveMethod::Linear,
                       const Engine::Curve& animationCurve = {}, bool retainPreviousSpeed = false,
                       bool snapCamera = true);
    void SetFirstPerson();  // switches to the player's own camera
    void SmoothChange(float duration, MoveMethod method, const Engine::Curve& curve = {});
    void SnapToAttached();                // shows its current view; EndTransition first moves it to its target
    void ResetMoving() { blend.Stop(); }  // stops the transition where it is
    _Camera* GetTransitionFromCamera() const { return blend.From() != attachedCamera ? blend.From() : nullptr; }
    _Camera* GetLastGameplayCamera() const;  // if possible, not the current one
    bool IsInTransition() const { return blend.TimeLeft() > 0; }
    void EndTransition();
    const std::optional<GameCameraData>& CurrentFrameCameraData() const { return currentFrameCameraData; }
    Engine::Vector2 GetPerspectiveOffset() const { return perspectiveOffset; }
    float GetFocalDistance() const { return focalDistance; }
    void ResetProjection();
    bool IsOrthographic() const;
    /// Where the picture is taken from: beside the camera's own place, if a wide screen would show more than the room.
    Engine::Vector2 PlaceOfPicture() const { return Engine::Vector2(transform().position()) + besideCamera; }
    Engine::Vector2 besideCamera{0};  // set by who draws the picture
    static bool AllowProjectionShifting(const Engine::Camera* /*camera*/) { return false; }

    void ApplyCameraData(const GameCameraData& cameraData);
    void ApplyCameraData(const GameCameraData& cameraData1, const GameCameraData& cameraData2, float camera2Weight,
                         MoveMethod moveMethod = MoveMethod::Linear, const Engine::Curve& curve = {});
    void ApplyCameraData(_Camera* camera1, _Camera* camera2, float camera2Weight,
                         MoveMethod moveMethod = MoveMethod::Linear, const Engine::Curve& curve = {});

    /// Must be called every frame while the timeline plays.
    void SetTimelineOverride(_Camera* camera1, _Camera* camera2, float camera2Weight, float newShakeIntensity = 0);
    void ReleaseTimelineOverride();
    bool timelineOverride = false;

    virtual void PrepareForBackground();
    virtual void RemoveBackground();

    // ---- Shaking

    void Shake(float intensity, float duration, CameraShakeEffect effect = CameraShakeEffect::TranslateAndRotate,
               const Engine::Curve& curve = {});
    void StopShaking();
    bool IsShaking() const { return shakeIntensity > 0; }
    float shakeIntensity = 0;

    // ---- The screen (MainCameraLayout.cpp). Points and rectangles are in pixels from the lower left. "Inverted"
    // ones, and those for menus and drawing, are measured from the upper left; relative ones are fractions of the
    // screen.

    bool borderVisible = true;

    void RecalculateRects();
    void EditorRecalculateAll() { recalculateFrames = 1; }
    void SetCameraRect();
    void DrawBorders();
    /// The part of the screen that is left after the borders and the device's safe area.
    Engine::Rect GetPlayableScreenArea(bool relativeToScreenSize, bool invertY = false);
    float PlayableScreenDiagonalLength() const;
    Engine::Vector2 LimitToAspect(Engine::Vector2 position) const;  // if the cursor has to stay inside
    Engine::Rect LimitMenuToAspect(Engine::Rect rect) const { return playableArea.LimitMenu(rect); }
    bool IsPointInCamera(Engine::Vector2 point) const;
    Engine::Vector2 GetMainGameViewOffset() const;  // the upper left corner of the playable area
    Engine::Vector2 CorrectScreenPositionForCanvasUI(Engine::Vector2 point) const;
    /// How far the borders shift the centre of the playable area.
    Engine::Vector2 GetWindowViewportDifference() const { return playableArea.Offset(); }
    static Engine::Vector2 ConvertToMenuSpace(Engine::Vector2 point);
    static Engine::Vector2 ConvertRelativeScreenSpaceToUI(Engine::Vector2 point);

    // Directions along the ground, relative to the camera's view.
    static Engine::Vector3 ForwardVector();
    static Engine::Vector3 RightVector();
    static Engine::Vector3 PositionRelativeToCamera(Engine::Vector3 position);

    // ---- Split screen. Amounts and rectangles are fractions of the playable area.

    /// The main camera shows camera1's view; camera2 draws its own.
    void SetSplitScreen(_Camera* camera1, _Camera* camera2, CameraSplitOrientation orientation, bool isTopLeft,
                        float amountMain, float amountOther);
    void StartSplitScreen(float amountMain, float amountOther);  // only changes the sizes of the two views
    /// With `useRectCentre`, the position of `rect` is its centre, otherwise its lower left corner.
    void SetBoxOverlay(_Camera* underlayCamera, _Camera* overlayCamera, Engine::Rect rect,
                       bool useRectCentre = true);
    void RemoveSplitScreen();
    Engine::Rect GetSplitScreenRect(bool isMainCamera) {
        return split.Part(GetPlayableScreenArea(true), isMainCamera);
    }
    bool IsSplitScreen() const { return split.IsOn(); }

    // ---- Saves

    PlayerData& SaveData(PlayerData& playerData);
    void LoadData(const PlayerData& playerData, bool snapCamera = true);

    void onEnabled() override;
    void onStart() override { RecalculateRects(); }

private:
    void OnAfterChangeScene(LoadingGame loadingGame);
    void OnEnterGameState(GameState gameState);

    Engine::Routine CheckGameStateNextFrame();
    void UpdateLastGameplayCamera();
    void UpdateView();
    void UpdateShake();
    void HideBackgroundLayer();
    void CutTo(_Camera* newCamera) override;

    void EndSplitView();
    void WatchLayout();
    void CreateBorderCamera();
    Engine::Vector2 LimitVector(Engine::Vector2 point) const;

    mutable Engine::Ref<Engine::Camera> ownCamera;
    mutable Engine::Ref<Engine::AudioListener> audioListener;

    // The view
    std::optional<GameCameraData> currentFrameCameraData;
    Engine::Ref<_Camera> previousAttachedCamera;
    Engine::Vector2 perspectiveOffset{0};
    float focalDistance = 10;
    ViewBlend blend;
    CameraShake shake;
    SplitView split;
    float depthBeforeBox = 0;

    // The screen
    Engine::Ref<Engine::Camera> borderCam;
    Engine::Rect lastSafeRect;
    float lastAspectRatio = 0;
    int recalculateFrames = 0;
};

}
