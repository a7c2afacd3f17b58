import type { OutletChannelName } from '@meradin/domain/catalog/offered';
import { isShopVertical } from '@meradin/domain/outlet/vertical';
import type { Outlet } from '@meradin/wire/outlet/outlets';

const PLATFORMS: readonly OutletChannelName[] = ['gofood', 'grabfood', 'shopeefood'];

/** Where an outlet sells without its till: to guests who choose by themselves, at its tables or at home, and on platforms. */
export const elsewhereAt = ({
  vertical,
  sales_platforms = [],
}: Pick<Outlet, 'vertical' | 'sales_platforms'>): OutletChannelName[] =>
  isShopVertical(vertical)
    ? []
    : ['dine_in', 'qr_menu', 'takeaway', ...PLATFORMS.filter((name) => sales_platforms.includes(name))];
