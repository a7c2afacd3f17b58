import { AUDIT_KINDS } from '@meradin/wire/transactions/orderAudit';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';

test('an owner reads in words whatever the server notes', () => {
  const keys = AUDIT_KINDS.map((kind) => `txdetail.audit.event.${kind}`);
  expect(keys.filter((key) => translate(key, 'ID') === key)).toEqual([]);
});
