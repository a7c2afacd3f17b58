import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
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
])('whoever only types a name reads where sessions are found, %s', (_, modules, customer, isSaid) => {
  const dropOff = { ...newDropOff(), name: 'Bu Tuti' };
  swapCart({ dropOff, customer });
  const outlet = { id: 'shoes', vertical: 'service', modules };
  const intake = { cart: getCart(), dropOff, outlet, ref: { kind: 'none' } } as unknown as Intake;
  renderInTill(<WhoPart intake={intake} nameInput={{ current: null }} refInput={{ current: null }} />);
  expect(screen.queryByText(/Punya paket sesi/) !== null).toBe(isSaid);
});
