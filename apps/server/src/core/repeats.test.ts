import { expect, test } from 'vitest';
import { resources } from '../resources.ts';

/** Their pages read them anew after a failure, and make the change on top of what they find. */
const SETTINGS = /settings$|hiburan-tax$/;

test('whoever names the version that they change can repeat it after a lost answer', () => {
  const open = resources
    .flatMap(({ routes }) => routes)
    .filter(({ path }) => !SETTINGS.test(path))
    .filter(({ options }) => {
      const { properties = {} } = (options.body ?? {}) as { properties?: object };
      return 'expected_version' in properties && !('client_event_id' in properties);
    });
  expect(open.map(({ method, path }) => `${method} ${path}`)).toEqual([]);
});
