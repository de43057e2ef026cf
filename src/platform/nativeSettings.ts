import { registerPlugin } from '@capacitor/core'

/** What the package capacitor-native-settings adds to the installed Android app. */
export const NativeSettings = registerPlugin<{ openAndroid(page: { option: string }): Promise<unknown> }>(
  'NativeSettings',
)
