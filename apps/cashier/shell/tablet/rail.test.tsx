/*
 * Tests the tablet's rail: the height of its tiles, the entries of a shop, the switching between
 * views and the text in its corner. The first two tests call plain functions; the others render
 * components and look for what a user would see or hear. Open view, tenant and outlets live
 * outside the rendered tree, so those tests set them up before they render.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { setActiveTenant } from '../../api/storage/activeTenant';
import { rememberTenantNames } from '../../api/storage/tenantNames';
import { Text } from '../../kit/text/Text';
import { renderInTill } from '../../testing/renderInTill';
import { openView, type ShellViews } from '../currentView';
import { buildFnbNav, buildRetailNav } from './navEntries';
import { railTileHeight } from './railTileHeight';
import { ShellSidebar } from './ShellSidebar';
import { TabletFrame } from './TabletFrame';

// With 11 tiles the 10 gaps take 20. So 470 leaves 450, or 40 each; 400 leaves 34 each, which the
// floor raises to 36. A label of 30 lifts that floor to 20 + 1 + 30 + 2 = 53.
test.each([
  ['too many tiles scroll', 400, 11, 13, 36],
  ['they shrink to fit', 470, 11, 13, 40],
  ['never above the usual', 600, 11, 13, 46],
  ['not measured yet', 0, 11, 0, 46],
  ['large letters need more', 400, 11, 30, 53],
])('%s: a rail of %i with %i tiles', (_case, available, count, label, height) => {
  expect(railTileHeight(available, count, 'narrow', label)).toBe(height);
});

/**
 * Leaves only the rows that have no gate. Both builders can take it, since TypeScript doesn't
 * object to a surplus property that comes from a spread.
 */
const noRights = {
  menuEdit: false,
  bundleManage: false,
  promoManage: false,
  stockManage: false,
  rentalSettings: false,
  reportsAny: false,
};

test('a shop has entries for all that it may do, in their order', () => {
  const words = { jadwal: 'booking', titipan: 'titipan' } as const;
  // The 0 is deliberate: the online entry has to appear, but without a badge.
  const nav = buildRetailNav({ ...noRights, words }, { parked: 2, online: 0 });
  expect(nav.map(({ key, badge }) => [key, badge])).toEqual([
    ['kasir', undefined],
    ['checkin', undefined],
    ['jadwal', undefined],
    ['titipan', undefined],
    ['preorder', undefined],
    ['tagihan', undefined],
    ['online', undefined],
    ['parkir', 2],
    ['transaksi', undefined],
    ['member-bon', undefined],
  ]);
});

/**
 * Gives a component, not an element, because that is what a view holds.
 */
const page = (name: string) => () => <Text>{name}</Text>;

test('the rail opens what is built, and a view that stays is only hidden', () => {
  const views: ShellViews = {
    kasir: { component: page('Jual'), stays: true },
    meja: { component: page('Denah') },
  };
  // No page is given for this view, so the frame is expected to show Kasir instead.
  act(() => openView('more'));
  renderInTill(<TabletFrame views={views} nav={buildFnbNav(noRights, { newOrders: 1 })} bar={null} />);
  screen.getByRole('button', { name: 'Kasir', pressed: true });
  // The nav does contain the active orders, but without a view for them there must be no button.
  expect(screen.queryByRole('button', { name: /Pesanan|Pengaturan/ })).toBeNull();

  fireEvent.click(screen.getByRole('button', { name: 'Denah meja' }));
  screen.getByText('Denah');
  // getByText also finds hidden text, so finding the page proves that it is still mounted, and
  // only the class on its parent shows that it is hidden.
  expect(screen.getByText('Jual').parentElement).toHaveProperty(
    'className',
    expect.stringMatching(/display/),
  );
  fireEvent.click(screen.getByRole('button', { name: 'Kasir' }));
  // This view lacks `stays`, so leaving it unmounts it.
  expect(screen.queryByText('Denah')).toBeNull();
});

test('the corner has the initials of the business, and what tells its outlets apart once there are several', async () => {
  rememberTenantNames([{ id: 'hall', display_name: 'Senja Biliar' }]);
  setActiveTenant('hall');
  const outlets = [
    { id: 'a', name: 'Senja Cikini' },
    { id: 'b', name: 'Senja Depok' },
  ] as never[];
  // With a single outlet there is nothing to tell apart, so the initials of Senja Biliar remain.
  await saveCachedOutlets(outlets.slice(0, 1));
  const nothing = { items: [], activeKey: '', onSelect: () => {}, settingsActive: false };
  renderInTill(<ShellSidebar {...nothing} outlet={{ name: 'Senja Cikini' }} />);
  screen.getByText('SB');
  // Saving the second outlet has to update the rail already on screen. Both names share Senja, so
  // the C of Cikini is what differs.
  await act(() => saveCachedOutlets(outlets));
  screen.getByText('C');
});
