/** Why a picture tells nobody's name. */
export type FaceTrouble =
  'no_face' | 'many_faces' | 'face_too_small' | 'too_dark' | 'backlit' | 'blank' | 'invalid_image' | 'busy';

/** What tells a face from others: pictures of one person give numbers that lie close together. */
export type FaceNumbers = readonly number[];

export type Look = { numbers: FaceNumbers } | { trouble: FaceTrouble };

export interface FaceFinder {
  look(picture: Uint8Array): Promise<Look>;
  close(): Promise<void>;
}
