import type { Readable } from 'node:stream';

/** An answer that isn't JSON: a page, a picture, a stream. */
export class FileAnswer {
  constructor(
    readonly type: string,
    readonly content: string | Buffer | Readable,
    readonly headers: Record<string, string> = {},
  ) {}
}
