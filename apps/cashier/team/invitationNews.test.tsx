import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInTill } from '../testing/renderInTill';
import { InvitationNews } from './InvitationNews';

const budi = { name: 'Budi', phoneE164: '+628123456789', email: 'budi@kedai.test' };
const [channel, accept_url] = ['phone', 'https://kedai.test/v1/join/key'] as const;

test.each([
  [{ channel, accept_url }, /^Budi mendapat link di \+62 812/, true],
  // WhatsApp was down, so the server took the other way.
  [{ channel: 'email' as const, accept_url }, /^Budi mendapat link di budi@kedai.test/, true],
  [{ channel, accept_url, delivery_failed: true }, /belum sampai di \+62 812/, true],
  // The copy asks for a code, which would lie in the inbox, too.
  [{ channel, accept_url, is_kept: true }, /kotak pesan server/, false],
])('an invitation that went as %o is told so', (outcome, text, canPassOn) => {
  renderInTill(<InvitationNews {...budi} outcome={outcome} />);
  expect(screen.getByText(text)).toBeDefined();
  expect(screen.queryByRole('button', { name: 'Kirim juga lewat WhatsApp' }) !== null).toBe(canPassOn);
});
