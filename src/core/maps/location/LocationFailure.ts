const reasons = { 1: 'refused', 2: 'off', 3: 'late' } as const

/** Why there is no position: the user has refused it, the phone's location service is off, or it takes too long. */
export class LocationFailure extends Error {
  constructor(
    readonly reason: (typeof reasons)[keyof typeof reasons],
    message: string,
  ) {
    super(message)
  }

  static of({ code, message }: GeolocationPositionError): LocationFailure {
    const reason = code === 1 || code === 2 ? reasons[code] : reasons[3]
    return new LocationFailure(reason, message || reason)
  }
}
