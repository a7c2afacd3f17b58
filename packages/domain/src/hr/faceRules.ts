/** The pictures that the camera learns a face from. */
export const ENROLMENT_STILLS = ['still_1', 'still_2', 'still_3', 'still_4', 'still_5'] as const;

/** Of the text that somebody has agreed to. */
export const CONSENT_VERSION = '2026-12';

/** After how many days pictures of punches may be deleted. */
export const PHOTO_DAYS = [30, 90, 180, 365] as const;
