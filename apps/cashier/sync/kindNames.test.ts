import { expect, test } from 'vitest';
import { drainSteps } from '../api/outbox/steps';
import { translate } from '../i18n/translate';

test('each queued write has a name for the people who wait for it', () => {
  const nameless = Object.keys(drainSteps).filter(
    (kind) => translate(`sync.kind.${kind}`, 'ID') === `sync.kind.${kind}`,
  );
  expect(nameless).toEqual([]);
});
