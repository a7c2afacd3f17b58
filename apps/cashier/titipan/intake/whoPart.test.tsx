/*
 * Renders WhoPart with a typed name and checks when it offers the way to a customer's sessions.
 * Each case sets the outlet's modules and the chosen customer, clicks the button if it is there,
 * and counts the calls of onMember.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { getCart, swapCart } from '../../cart/cartStore';
import { renderInTill } from '../../testing/renderInTill';
import { newDropOff } from './dropOff';
import type { Intake } from './useIntake';
import { WhoPart } from './WhoPart';

const tuti = { id: 'tuti', name: 'Bu Tuti' };

test.each([
  ['where sessions are sold', ['titipan', 'paket_sesi'], null, true],
  ['but not once they are chosen', ['titipan', 'paket_sesi'], tuti, false],
  ['nor where nobody has any', ['titipan'], null, false],
])('whoever only types a name comes from there to their sessions, %s', (_, modules, customer, isSaid) => {
  const dropOff = { ...newDropOff(), name: 'Bu Tuti' };
  swapCart({ dropOff, customer });
  const outlet = { id: 'shoes', vertical: 'service', modules };
  // Only the fields this part is given here are filled in, hence the cast; a part that reads more
  // of the intake needs them added.
  const intake = { cart: getCart(), dropOff, outlet, ref: { kind: 'none' } } as unknown as Intake;
  const find = vi.fn();
  const input = { current: null };
  renderInTill(<WhoPart intake={intake} onMember={find} nameInput={input} refInput={input} />);
  // A query for all gives an empty list when there is no button, so the cases without one end with
  // zero calls instead of an error.
  for (const way of screen.queryAllByRole('button', { name: /Punya paket sesi/ })) fireEvent.click(way);
  expect(find).toHaveBeenCalledTimes(isSaid ? 1 : 0);
});
