/*
 * Sends two messages with a picture to a started server, the second while uploads fail. The words
 * must arrive both times, and the result must say when the picture was left behind.
 */
import { expect, test } from 'vitest';
import { feedback } from '../../../server/src/device/feedback';
import { openShop } from '../../session/shop.fixture';
import { startTillServer } from '../../testing/startTillServer';
import { sendFeedback } from './feedback';

const server = await startTillServer();
const PNG = Uint8Array.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 0]);

test('what somebody writes goes with its picture, and without it when that can’t be sent', async () => {
  const { shop } = await openShop(server);
  // The message doubles as the event id, so the two texts count as two separate messages.
  const send = (message: string) =>
    sendFeedback({
      clientEventId: message,
      category: 'problem',
      isBlocking: false,
      message,
      context: {},
      screenshot: {
        uri: 'x.png',
        mimeType: 'image/png',
        fileName: 'x.png',
        file: new File([PNG], 'x.png', { type: 'image/png' }),
      },
    });
  expect(await send('Printer diam')).toEqual({ hasArrived: true, isWithoutPicture: false });
  // Only the upload path matches, so the message itself still gets through.
  const mend = server.fail(/screenshots$/, { status: 500 });
  expect(await send('Masih diam')).toEqual({ hasArrived: true, isWithoutPicture: true });
  mend();
  expect(shop.db.list(feedback).map(({ screenshot_path: path }) => Boolean(path))).toEqual([true, false]);
});
