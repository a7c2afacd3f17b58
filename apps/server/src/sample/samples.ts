import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { UserRow } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { addPlace } from './addPlace.ts';
import { addDiscounts } from './discounts.ts';
import { addIngredients } from './ingredients.ts';
import { addMembers } from './members.ts';
import { addMenu } from './menu.ts';
import { addPackages } from './packages.ts';
import { addPromotions } from './promotions.ts';
import { addRecipes } from './recipes.ts';
import { addVouchers } from './vouchers.ts';

export interface SampleShop {
  db: Db;
  outlet: Outlet;
  owner: UserRow;
  /** The time of the first start. */
  now: Date;
}

/** What the sample business has beside its people, in the order in which it is made. One line for each subject. */
export const samples: ((shop: SampleShop) => void)[] = [
  addPlace,
  addMenu,
  addPackages,
  addIngredients,
  addRecipes,
  addDiscounts,
  addPromotions,
  addMembers,
  addVouchers,
];
