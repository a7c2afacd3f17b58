/*
 * Checks that each key of the kinds table has an Indonesian text, whose lack shows as the key
 * coming back.
 */
import { expect, test } from 'vitest';
import { kinds } from '../api/outbox/queue/kinds';
import { translate } from '../i18n/translate';

test('each queued write has a name for the people who wait for it', () => {
  const nameless = Object.keys(kinds).filter(
    (kind) => translate(`sync.kind.${kind}`, 'ID') === `sync.kind.${kind}`,
  );
  expect(nameless).toEqual([]);
});
