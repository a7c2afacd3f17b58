import { closeSync, fsync, fsyncSync, openSync } from 'node:fs';

/**
 * Brings what SQLite has written into its log to the disk, outside of the main thread: an old disk takes 50 to 150 ms
 * for it, in which nobody else would get an answer.
 */
export class SyncedLog {
  private readonly log: number;
  /** Of the rows written so far, those that survive a power cut. */
  private safe = -1;
  private running: { written: number; end: Promise<void> } | undefined;
  private next: Promise<void> | undefined;
  private isClosed = false;

  constructor(
    file: string,
    /** How many rows were written so far. */
    private readonly written: () => number,
  ) {
    // Opened once: a handle hears only of errors that came after it.
    this.log = openSync(file, 'r+');
  }

  /** Ends when all that was written before survives a power cut; undefined when it does already. */
  wait(): Promise<void> | undefined {
    if (this.isClosed) return undefined;
    const written = this.written();
    if (written === this.safe) return undefined;
    // What was written since it began may have missed it.
    if (written === this.running?.written) return this.running.end;
    this.next ??= (this.running?.end ?? Promise.resolve()).then(() => this.sync());
    return this.next;
  }

  /** With all that was written before. */
  close(): void {
    fsyncSync(this.log);
    this.isClosed = true;
    if (!this.running) closeSync(this.log);
  }

  private async sync(): Promise<void> {
    this.next = undefined;
    if (this.isClosed) return;
    const written = this.written();
    const end = new Promise<void>((resolve) => {
      fsync(this.log, (error) => {
        // Nothing catches it, and the program ends. Asked again, the system would say that all is well.
        if (error) throw new Error(`The disk has lost what was just written: ${error.message}`);
        this.safe = written;
        this.running = undefined;
        if (this.isClosed) closeSync(this.log);
        resolve();
      });
    });
    this.running = { written, end };
    await end;
  }
}
