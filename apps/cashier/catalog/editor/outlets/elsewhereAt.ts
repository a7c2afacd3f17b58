import type { OutletChannelName } from '@meradin/domain/catalog/offered';
import { SALES_PLATFORMS } from '@meradin/domain/outlet/salesPlatforms';
import { isShopVertical } from '@meradin/domain/outlet/vertical';
import type { Outlet } from '@meradin/wire/outlet/outlets';

/** Where an outlet sells without its till: to guests who choose by themselves, at its tables or at home, and on platforms. */
export const elsewhereAt = ({
  vertical,
  sales_platforms = [],
}: Pick<Outlet, 'vertical' | 'sales_platforms'>): OutletChannelName[] =>
  isShopVertical(vertical)
    ? []
    : ['dine_in', 'qr_menu', 'takeaway', ...SALES_PLATFORMS.filter((name) => sales_platforms.includes(name))];
