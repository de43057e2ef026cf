import { native } from './native'

/** Locks the screen's orientation where the phone allows it; elsewhere nothing happens. */
export async function lockScreen(orientation: 'portrait-primary' | 'landscape-primary') {
  try {
    if (native()) {
      const { ScreenOrientation } = await import('@capacitor/screen-orientation')
      await ScreenOrientation.lock({ orientation })
    } else {
      const { lock } = screen.orientation as ScreenOrientation & { lock?(way: string): Promise<void> }
      await lock?.call(screen.orientation, orientation)
    }
  } catch {
    // A browser locks only what fills the screen.
  }
}

export async function closeSplash() {
  if (!native()) return
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide()
}
