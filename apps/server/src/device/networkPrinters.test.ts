/*
 * Tests slip printing against a fake printer on a local port. Before each test a fresh printer
 * starts, and then a server that is given its address, which is known only once the printer
 * listens. Some tests act as tills: they ask the server for the way and post slips with the run
 * and time they got back. Others call the printing function directly and move a faked clock, while
 * the sockets stay real. The printer's mood decides whether it answers, keeps silent, hangs up or
 * stops reading.
 */
import { randomUUID } from 'node:crypto';
import { type AddressInfo, createServer, type Socket } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startTestServer, type TestBusiness, type TestServer } from '../testing/startTestServer.ts';
import { printSlip } from './printerLine.ts';

/** Prints what it takes, and says what is wrong with it. */
async function startPrinter() {
  const sockets: Socket[] = [];
  const printer = {
    paper: '',
    connections: 0,
    mood: 'ok' as 'ok' | 'empty' | 'silent' | 'half' | 'stuck',
    address: '',
    answer: () => {},
    stop: async () => {},
  };
  const server = createServer((socket) => {
    sockets.push(socket);
    printer.connections++;
    socket.on('error', () => {});
    // Nobody reads this socket, so the system's buffers fill up and the sender's writes are no
    // longer taken. No data listener is added either, so nothing from this connection reaches the
    // paper.
    if (printer.mood === 'stuck') return void socket.pause();
    socket.on('data', (data) => {
      // The question for paper follows the slip, perhaps in the same piece of data, so it is
      // looked for in the last three bytes and kept off the paper. Latin1 makes one character of
      // each byte, control bytes included.
      const asks = data.subarray(-3).equals(Buffer.of(16, 4, 4));
      printer.paper += (asks ? data.subarray(0, -3) : data).toString('latin1');
      if (printer.mood === 'half') socket.destroy();
      else if (asks && printer.mood !== 'silent')
        socket.write(Buffer.of(printer.mood === 'empty' ? 0x72 : 0x12));
    });
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  printer.address = `127.0.0.1:${(server.address() as AddressInfo).port}`;
  printer.answer = () => void sockets.at(-1)!.write(Buffer.of(0x12));
  printer.stop = async () => {
    for (const socket of sockets) socket.destroy();
    // The callback waits until all connections have ended, hence the destroying before it. On a
    // server that is already closed it gets an error, which merely resolves the promise, so a test
    // may stop the printer before `afterEach` does.
    await new Promise((resolve) => server.close(resolve));
  };
  return printer;
}

let printer: Awaited<ReturnType<typeof startPrinter>>;
let server: TestServer;
let shop: TestBusiness;
beforeEach(async () => {
  printer = await startPrinter();
  server = await startTestServer({ connections: { printers: printer.address } });
  shop = await server.business();
});
afterEach(async () => {
  await server.close();
  await printer.stop();
});

/** A till that has asked for the way, and prints a slip. */
async function openWay(by = shop.owner) {
  const { body: way } = await by.get(`/v1/network-printers?address=${printer.address}`);
  return {
    way,
    // What is in `more` comes last and replaces fields of the same name, so a test can send
    // another run, time or address. Passing an id again asks about the same slip.
    async print(text: string, id: string = randomUUID(), more: object = {}) {
      const form = new FormData();
      const { run, asked_at } = way;
      const fields = { id, address: printer.address, run, asked_at, ...more };
      for (const [name, value] of Object.entries(fields)) form.append(name, value);
      form.append('slip', new Blob([text]), 'slip');
      const headers = { Authorization: `Bearer ${by.token}`, 'X-Tenant-ID': by.tenantId! };
      const answer = await fetch(`${server.url}/v1/network-printers/slips`, {
        method: 'POST',
        body: form,
        headers,
      });
      return answer.json();
    },
  };
}

// The long slip has 12,000 bytes and goes out in 12 chunks, so another till's slip could get in
// between if the line didn't take turns. The repeated id gets the promise of the first request
// instead of a second print.
test('slips of all tills come out whole and once, in turn over one connection, however often they are asked about', async () => {
  const [till, kitchen] = [await openWay(), await openWay(shop.device('kds') as never)];
  const [long, id] = ['Nasi Goreng\n'.repeat(1000), randomUUID()];
  const outcomes = await Promise.all([till.print(long, id), kitchen.print('2 Teh\n'), till.print(long, id)]);
  expect(outcomes).toEqual(Array(3).fill({ outcome: 'printed', paper_status: 0x12 }));
  // Its owner went on to another business, and the till still doesn't know what became of the slip.
  const next = await openWay((await server.business()).owner);
  // Slips are found by printer address and id, whoever asks, and the outcome is kept for two
  // minutes after it is known.
  expect(await next.print(long, id)).toEqual(outcomes[0]);
  expect([printer.paper, printer.connections]).toEqual([`${long}2 Teh\n`, 1]);
});

// Both 0x12 and 0x72 count as a status, since masked with 0x93 each gives 0x12. A printer that has
// never answered gets 800 + 50 ms; its slip then counts as printed, without a status, as long as
// the connection is open.
test.each([
  ['empty', { outcome: 'printed', paper_status: 0x72 }],
  ['silent', { outcome: 'printed' }],
  ['half', { outcome: 'partial' }],
] as const)('what became of a slip is told: %s', async (mood, outcome) => {
  const till = await openWay();
  printer.mood = mood;
  expect(await till.print('Es Jeruk\n'.repeat(500))).toEqual(outcome);
});

/** Prints while the clock runs fast. */
async function printFast(slip: string) {
  let told: string | undefined;
  void printSlip(printer.address, slip, Buffer.from(slip), 15_000).then(({ outcome }) => (told = outcome));
  while (!told) {
    // `setImmediate` isn't faked, so real socket traffic gets its turn between two steps of the
    // clock.
    await new Promise(setImmediate);
    // With a printer that answers, the clock stands still: otherwise the 800 ms could run out
    // before the real answer has arrived.
    if (printer.mood === 'silent') vi.advanceTimersByTime(100);
  }
  return told;
}

test('a printer that loses its power after a slip doesn’t count the next one as printed', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  expect(await printFast('Tiket 1')).toBe('printed');
  // The first slip was answered, so silence now means that the printer is gone: the connection is
  // ended and the slip is partial. The third slip then needs a second connection.
  printer.mood = 'silent';
  expect(await printFast('Tiket 2')).toBe('partial');
  printer.mood = 'ok';
  expect([await printFast('Tiket 3'), printer.connections]).toEqual(['printed', 2]);
});

test('a strip of labels takes its time, and isn’t printed again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  expect(await printFast('Struk')).toBe('printed');
  printer.mood = 'silent';
  // The answer comes long after the first 800 ms. The slip is printed only if the feeding time
  // reckoned from its bytes covers the rest of the 20 seconds.
  setTimeout(() => printer.answer(), 20_000);
  expect(await printFast('Kemeja\x1dV\x01'.repeat(24))).toBe('printed');
});

test('what can’t be printed now is never printed later', async () => {
  const till = await openWay();
  await printer.stop();
  expect(await till.print('Struk 1')).toEqual({ outcome: 'untaken' });
  expect(await till.print('Struk 2', randomUUID(), { address: '127.0.0.1:80' })).toEqual({
    outcome: 'untaken',
  });
  // An earlier start of the server may have printed it.
  expect(await till.print('Struk 3', randomUUID(), { run: randomUUID() })).toEqual({ outcome: 'partial' });
  // 15 s of patience less 16 s of age is about -1 s, and a slip without patience left is given
  // back before it joins the queue.
  const asked_at = new Date(Date.now() - 16_000).toISOString();
  expect(await till.print('Laci', randomUUID(), { asked_at })).toEqual({ outcome: 'untaken' });
});

test('a slip whose turn doesn’t come is given back', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  printer.mood = 'stuck';
  const told: string[] = [];
  const print = async (slip: string) => {
    const { outcome } = await printSlip(printer.address, slip, Buffer.from(slip), 15_000);
    told.push(`${slip.slice(0, 7)}: ${outcome}`);
  };
  // These 14 MB are meant to exceed what the buffers hold, so that one chunk stays untaken until
  // its 15 s limit destroys the connection.
  void print('Picture'.repeat(2_000_000));
  void print('Laci');
  while (told.length < 2) {
    await new Promise(setImmediate);
    vi.advanceTimersByTime(100);
  }
  printer.mood = 'ok';
  await print('Struk');
  // The drawer's 15 s start when it joins the queue, those of the stuck chunk only when that chunk
  // is written, so the drawer is given back first.
  expect(told).toEqual(['Laci: untaken', 'Picture: partial', 'Struk: printed']);
  expect(printer.paper).toBe('Struk');
});
