/** Why the device didn't do what it was asked for. */
export type Reason = 'cancelled' | 'refused' | 'unavailable' | 'failed';

export class DeviceError extends Error {
  override readonly name = 'DeviceError';

  constructor(
    message: string,
    readonly reason: Reason = 'failed',
    options?: ErrorOptions,
  ) {
    super(message, options);
  }
}

/** The person, or the device for them, doesn't let the application do it. */
export const isRefused = (error: unknown) => error instanceof DeviceError && error.reason === 'refused';
