import { pbkdf2Steps } from '@meradin/domain/hash/pbkdf2';

const SLICE_MS = 8;

/** Derives a key in short turns, between which the screen goes on drawing. */
export async function pbkdf2Sha256Async(...of: Parameters<typeof pbkdf2Steps>): Promise<Uint8Array> {
  const work = pbkdf2Steps(...of);
  let since = performance.now();
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
    if (performance.now() - since < SLICE_MS) continue;
    await new Promise((resolve) => setTimeout(resolve));
    since = performance.now();
  }
}
