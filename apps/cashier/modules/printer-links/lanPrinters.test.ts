import { execFileSync, spawn, spawnSync } from 'node:child_process';
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { startPaperPrinter } from '../../printer/paperPrinter.fixture';

const hasJava = spawnSync('javac', ['-version']).status === 0;

/** With small stand-ins for Android's classes, the module compiles on any machine with Java. */
describe.skipIf(!hasJava)('printers of a tablet', () => {
  const classes = mkdtempSync(join(tmpdir(), 'printer-links-'));
  beforeAll(() => {
    const folder = join(import.meta.dirname, 'android/src');
    const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
    const sources = files.filter((file) => file.endsWith('.java')).map((file) => join(folder, file));
    execFileSync('javac', ['-Xlint:-deprecation', '-d', classes, ...sources]);
  });
  afterAll(() => rmSync(classes, { recursive: true }));

  function startTrial() {
    const java = spawn('java', ['-cp', classes, 'id.meradin.printerlinks.LanTrial']);
    const answers = createInterface(java.stdout)[Symbol.asyncIterator]();
    return {
      hears: async () => (await answers.next()).value as string,
      async does(order: string) {
        java.stdin.write(`${order}\n`);
        return (await answers.next()).value as string;
      },
      end: () => java.kill(),
    };
  }

  test('a slip is taken whole, the paper is asked for, and a link that breaks is told', async () => {
    const printer = await startPaperPrinter();
    const trial = startTrial();
    expect(await trial.does('open 127.0.0.1:1')).toBe('failed');
    expect(await trial.does(`open ${printer.device.id}`)).toBe('open');
    expect(await trial.does('write 3 Kopi')).toBe('took 12');
    expect(await trial.does('ask')).toBe('answer 18');
    expect(printer.printed()).toEqual(['KopiKopiKopi']);
    printer.dropLinks();
    expect(await trial.hears()).toMatch(/^ended \w+/);
    expect(await trial.does('write 3 Kopi')).toBe('broke');
    trial.end();
    await printer.stop();
  });

  test('a printer still gets the end of a long slip after its link was closed', async () => {
    const SLIP = 400_000;
    let taken = 0;
    let startReading = () => {};
    const server = createServer((socket) => {
      socket.pause();
      startReading = () => {
        // What the printer tells of itself must not have the rest thrown away.
        socket.write('\x12', () => socket.resume());
      };
      socket.on('error', () => {});
      socket.on('data', (data) => {
        taken += data.length;
      });
    });
    const port = await new Promise<number>((resolve) => {
      server.listen(0, '127.0.0.1', () => resolve((server.address() as AddressInfo).port));
    });
    const trial = startTrial();
    await trial.does(`open 127.0.0.1:${port}`);
    expect(await trial.does(`write ${SLIP} x`)).toBe(`took ${SLIP}`);
    await trial.does('close');
    startReading();
    await expect.poll(() => taken).toBe(SLIP);
    trial.end();
    server.close();
  });

  test.each([
    ['all of it', 5000, 'took 1500, tells 1500 null'],
    ['a part, which no second try may follow', 1024, 'took 1024, tells 1024 usb_write_failed'],
  ])('over the cable, a slip of 1,500 bytes is told as it was taken: %s', (_what, room, told) => {
    const trial = ['-cp', classes, 'id.meradin.printerlinks.UsbTrial', '1500', String(room)];
    expect(execFileSync('java', trial, { encoding: 'utf8' }).trim()).toBe(told);
  });
});
