/** Only a browser without a camera for its pages needs this. */
export const takePhotoFile: (() => Promise<File | null>) | null = null;
