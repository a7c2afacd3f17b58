import { parentPort } from 'node:worker_threads';
import { findFace } from './findFace.ts';

/** Looks at one picture after the other. */
parentPort!.on('message', async ({ id, picture }: { id: number; picture: Uint8Array }) => {
  parentPort!.postMessage({ id, look: await findFace(picture) });
});
