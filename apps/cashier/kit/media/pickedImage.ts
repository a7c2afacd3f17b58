/** A picture that is ready to be sent. */
export interface PickedImage {
  uri: string;
  /** Empty when it can't be told. */
  mimeType: string;
  fileName: string;
  /** 0 when it was not measured. */
  sizeBytes: number;
  /** Only in a browser. */
  file?: File;
  width?: number;
  height?: number;
}

/** What the server takes. */
export const UPLOAD_MAX_BYTES = 2 * 1024 * 1024;

/** What the platform's picker tells of a picture. */
export interface PickedAsset {
  uri: string;
  fileName?: string | null;
  mimeType?: string | null;
  fileSize?: number | null;
  file?: File;
  width?: number;
  height?: number;
}

const MIME_BY_EXTENSION: Record<string, string> = {
  png: 'image/png',
  webp: 'image/webp',
  heic: 'image/heic',
  heif: 'image/heif',
};

/** "heic" of "content://media/IMG_1.HEIC?x=1"; a number behind a dot is no extension. */
const extensionOf = (name: string): string | undefined =>
  /\.(?=\d*[a-z])([a-z\d]{2,5})(?=$|\?)/i.exec(name)?.[1]?.toLowerCase();

const extensionFor = (mimeType: string) =>
  mimeType.includes('png') ? 'png' : mimeType.includes('webp') ? 'webp' : 'jpg';

export const withExtension = (fileName: string, mimeType: string): string =>
  `${fileName.replace(/\.[^.]*$/, '')}.${extensionFor(mimeType)}`;

export function normaliseAsset(asset: PickedAsset): PickedImage {
  const ownName = asset.fileName?.trim();
  const ownType = asset.mimeType?.trim() ?? '';
  const extension = extensionOf(asset.uri);
  const fileName = ownName || `photo-${Date.now()}.${extension ?? extensionFor(ownType)}`;
  const isKnown = asset.file || extension || extensionOf(ownName ?? '');
  const typeByName = isKnown ? (MIME_BY_EXTENSION[extensionOf(fileName) ?? ''] ?? 'image/jpeg') : '';
  const { width = 0, height = 0 } = asset;
  return {
    uri: asset.uri,
    mimeType: ownType || typeByName,
    fileName,
    sizeBytes: asset.fileSize ?? 0,
    ...(asset.file && { file: asset.file }),
    ...(width > 0 && height > 0 && { width, height }),
  };
}
