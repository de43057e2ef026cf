/** False while the phone's own location service is off. */
export const isLocationOn = () =>
  new Promise<boolean>((resolve) =>
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      () => resolve(false),
      { timeout: 5000 },
    ),
  )
