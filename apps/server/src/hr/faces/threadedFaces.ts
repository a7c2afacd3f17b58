import { Worker } from 'node:worker_threads';
import type { FaceFinder, Look } from '../../core/faceFinder.ts';

/** Whoever comes behind these is asked to wait: by then they would have left. */
const MOST_WAITING = 8;

/** Looks for faces in a thread of its own, so that no sale waits for it. It begins with the first picture. */
export class ThreadedFaces implements FaceFinder {
  private thread: Worker | undefined;
  private readonly asked = new Map<number, (look: Look) => void>();
  private count = 0;

  constructor(private readonly reportFault: (error: unknown, about: string) => void) {}

  look(picture: Uint8Array): Promise<Look> {
    if (this.asked.size >= MOST_WAITING) return Promise.resolve({ trouble: 'busy' });
    this.thread ??= this.begin();
    const id = this.count++;
    return new Promise((settle) => {
      this.asked.set(id, settle);
      this.thread!.postMessage({ id, picture });
    });
  }

  async close(): Promise<void> {
    const { thread } = this;
    this.thread = undefined;
    await thread?.terminate();
  }

  private begin(): Worker {
    const thread = new Worker(new URL('./faceThread.mjs', import.meta.url));
    thread.on('message', ({ id, look }: { id: number; look: Look }) => {
      this.asked.get(id)?.(look);
      this.asked.delete(id);
    });
    thread.on('error', (error) => this.giveUp(thread, error));
    thread.on('exit', () => this.giveUp(thread, new Error('The thread for faces has ended')));
    thread.unref();
    return thread;
  }

  private giveUp(thread: Worker, error: unknown): void {
    if (this.thread !== thread) return;
    this.thread = undefined;
    this.reportFault(error, 'the thread for faces');
    // The hours count all the same: somebody in the office says whose they are.
    for (const settle of this.asked.values()) settle({ trouble: 'no_face' });
    this.asked.clear();
  }
}
