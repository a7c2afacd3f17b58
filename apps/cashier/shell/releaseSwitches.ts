/** Which features this build offers; an outlet's own modules decide the rest. */
export const WAVE4_RELEASE = { hiburan: true, paket: true, booking: true };
export const WAVE5_RELEASE = { member: true, kelas: true, kursus: true };

/** For what a till must also have turned on itself, stored as "1". */
export const wave4TillReleased = (released: boolean, value: string | null | undefined): boolean =>
  released && value === '1';
export const wave5TillReleased = wave4TillReleased;
