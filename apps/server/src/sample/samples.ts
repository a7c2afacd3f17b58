import { addPlace } from './addPlace.ts';
import { addDiscounts } from './discounts.ts';
import { addIngredients } from './ingredients.ts';
import { addMembers } from './members.ts';
import { addMenu } from './menu.ts';
import { addPackages } from './packages.ts';
import { addPromotions } from './promotions.ts';
import { addRecipes } from './recipes.ts';
import type { SampleShop } from './sampleShop.ts';
import { addVouchers } from './vouchers.ts';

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
