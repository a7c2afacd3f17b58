import type { ImageSize } from './fitWithin';

/** A picture in a browser's memory, to be written as files of different sizes. */
export interface DecodedImage extends ImageSize {
  /** `crop` is the part to take, the whole when left out. */
  encode: (options: {
    size: ImageSize;
    crop?: ImageSize & { x: number; y: number };
    type: 'image/jpeg' | 'image/png';
    quality: number;
  }) => Promise<Blob>;
  release: () => void;
}

export type DecodeImage = (file: Blob) => Promise<DecodedImage>;
