import type { TestBusiness, TestServer } from '@meradin/server/testing';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { fireEvent, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Dimensions } from 'react-native';
import { vi } from 'vitest';
import { addMenu } from '../../../server/src/sample/menu';
import { ToastHost } from '../../kit/toast/ToastHost';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { MenuView } from './MenuView';

/** The menu of a café as its owner sees it on a tablet. */
export async function openMenuView(
  server: TestServer,
  view: ReactNode = <MenuView />,
  first: string | RegExp = /^Bolu Pandan/,
): Promise<TestBusiness> {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop } = await openShop(server);
  addMenu({ db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() });
  const session = enterAsOwner(anAccount(shop));
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      {view}
      <ToastHost />
    </SessionContext>,
  );
  await screen.findByRole('button', { name: first });
  return shop;
}

export const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
export const type = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });

/** On the pad that opens behind a field. */
export function enter(field: string, ...keys: string[]): void {
  press(field);
  for (const key of keys) press(key);
  press('Lanjut');
}

/** What the server has under that name. */
export async function stored(shop: TestBusiness, name: string): Promise<CatalogItem[]> {
  const { body } = await shop.owner.get('/v1/items');
  return body.items.filter((item: CatalogItem) => item.name_localized['id-ID'] === name);
}
