/*
 * Runs one job by hand across two businesses of a test server, where the job throws for the first
 * after it has changed a row and written to a customer. The row, the inbox and the captured
 * `console.error` then show that the first was rolled back and reported while the second was
 * finished.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { outlets } from '../outlet/outlets.ts';
import { startTestServer, type TestServer } from '../testing/startTestServer.ts';
import type { TimedCall } from './timer.ts';

let server: TestServer;
afterEach(() => server.close());

test('runs for each business, and what fails in one leaves nothing behind there and holds up no other', async () => {
  const silent = vi.spyOn(console, 'error').mockReturnValue();
  const rename = {
    name: 'rename',
    run: ({ db, now, writeToCustomer }: TimedCall) => {
      const [outlet] = db.list(outlets);
      db.update(outlets, outlet!.id, { name: now });
      // Written before the throw, so a message that didn't wait for the commit would be found in
      // the inbox.
      writeToCustomer(`${outlet!.id}@kedai.test`, now, () => undefined);
      if (outlet!.id === broken.outlet.id) throw new Error('cannot');
    },
  };
  server = await startTestServer({ jobs: [rename] });
  const broken = await server.business();
  const other = await server.business();
  server.timer.run('2026-01-05T10:00:00.000Z');
  const nameOf = ({ db, outlet }: typeof broken) => db.get(outlets, outlet.id).name;
  expect([nameOf(broken), nameOf(other)]).toEqual(['Tebet', '2026-01-05T10:00:00.000Z']);
  const sentTo = ({ outlet }: typeof broken) => server.inbox.list(`${outlet.id}@kedai.test`).length;
  expect([sentTo(broken), sentTo(other)]).toEqual([0, 1]);
  expect(silent.mock.calls[0]).toContain('timer: rename');
  silent.mockRestore();
});
