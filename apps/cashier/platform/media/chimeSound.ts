/** Phones and tablets vibrate instead. */
export const onceSoundAllowed = (_ready: (ring: (pattern: readonly number[]) => void) => void) => {};
