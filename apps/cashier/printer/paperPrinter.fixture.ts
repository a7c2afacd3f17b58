/*
 * Gives tests a printer on a real local TCP socket, and the link through which the till's code
 * reaches it. The server gathers bytes per connection until a status question arrives, files them
 * as one slip and answers as `faults` tells it to. `nodeLinks` opens the other end from the
 * device's id, which is host and port.
 */
import type { AddressInfo } from 'node:net';
import { connect, createServer, type Socket } from 'node:net';
import type { PrinterLinks } from '../platform/printer/printerLinkTypes';
import { decodeEscpos } from './escposPreview';

/** A network printer that answers as real ones do, with faults to switch on. */
export async function startPaperPrinter() {
  const slips: Uint8Array[] = [];
  const sockets = new Set<Socket>();
  // Read on every chunk, so a test can change them while a connection is open. `connections` is a
  // count, not a switch.
  const faults = {
    breaksAfter: Number.POSITIVE_INFINITY,
    noPaper: false,
    connections: 0,
    breaksWhenAsked: false,
    answersLate: false,
  };
  const server = createServer((socket) => {
    faults.connections++;
    sockets.add(socket);
    // Without a listener, a reset connection would throw and end the test run.
    socket.on('error', () => {});
    socket.on('close', () => sockets.delete(socket));
    let taken = Buffer.alloc(0);
    socket.on('data', (data) => {
      // The question is recognised only as the last three bytes of a chunk and isn't part of the
      // slip: a chunk of 103 bytes ending in it adds 100.
      const isQuestion = data.length >= 3 && data.subarray(-3).equals(Buffer.of(16, 4, 4));
      taken = Buffer.concat([taken, isQuestion ? data.subarray(0, -3) : data]);
      if (taken.length > faults.breaksAfter) socket.resetAndDestroy();
      else if (isQuestion) {
        // Filed before the break, so with `breaksWhenAsked` the slip counts as printed though the
        // till gets no answer.
        slips.push(Uint8Array.from(taken));
        taken = Buffer.alloc(0);
        if (faults.breaksWhenAsked) socket.resetAndDestroy();
        else if (!faults.answersLate) socket.write(Buffer.of(faults.noPaper ? 0x72 : 0x12));
      }
    });
  });
  // Port 0 lets the system pick a free one, so tests can run side by side.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  return {
    faults,
    device: { id: `127.0.0.1:${port}`, name: 'Dapur', transport: 'lan' as const },
    /** The text of every slip, in the order in which they came. */
    printed: () =>
      slips.map((slip) =>
        decodeEscpos(slip)
          .map((line) => line.text)
          .join('|'),
      ),
    /** What it hasn't answered yet. */
    answer: () => sockets.forEach((socket) => void socket.write(Buffer.of(0x12))),
    dropLinks: () => sockets.forEach((socket) => void socket.resetAndDestroy()),
    async stop() {
      // `server.close` calls back only once the connections have ended, so they are destroyed
      // first.
      for (const socket of sockets) socket.destroy();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}

/** Node's own sockets in the place of the device's. */
export const nodeLinks: PrinterLinks = {
  kinds: ['lan'],
  list: async () => [],
  pick: null,
  forget: async () => {},
  async open(_kind, id, { onEnd }) {
    const [host, port] = id.split(':');
    const socket = connect(Number(port), host);
    await new Promise<void>((resolve, reject) => socket.once('connect', resolve).once('error', reject));
    let failure: string | null = null;
    socket.on('error', (error) => {
      failure = error.message;
    });
    // An 'error' comes before its 'close', so `failure` is set by now; a plain close passes null.
    socket.once('close', () => onEnd(failure));
    const send = (bytes: Uint8Array) =>
      new Promise<Error | null | undefined>((resolve) => socket.write(bytes, resolve));
    return {
      async write(bytes) {
        if (socket.destroyed) return { taken: 0, error: new Error('socket closed') };
        const error = await send(bytes);
        return error ? { taken: 0, error } : { taken: bytes.length };
      },
      async ask(question, timeoutMs) {
        // Listens before sending, so that a quick answer isn't missed. The first of answer, close
        // and timeout settles it; the last two give null.
        const answer = new Promise<number | null>((resolve) => {
          socket.once('data', (data) => resolve(data[0] ?? null));
          socket.once('close', () => resolve(null));
          setTimeout(() => resolve(null), timeoutMs);
        });
        await send(question);
        return answer;
      },
      async close() {
        // A link that the till closes itself must not be reported through `onEnd`.
        socket.removeAllListeners('close');
        socket.end();
      },
    };
  },
};
