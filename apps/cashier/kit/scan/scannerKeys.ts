export interface KeyScan {
  code: string;
  /** It went into a text field on its way. */
  wasTyped: boolean;
}

/** Android hands the keys of a scanner to text fields alone: pads get none. */
export const awaitsScans = () => false;
export const expectScans = () => () => {};
