/*
 * Joins the packs of all trades, which are kept in one module per group, into the single list that
 * the test of the business types checks against the types.
 */
import { beautyPacks } from './beautyPacks';
import { cafePacks } from './cafePacks';
import { healthPacks } from './healthPacks';
import { memberPacks } from './memberPacks';
import type { BusinessPack } from './packParts';
import { restaurantPacks } from './restaurantPacks';
import { shopPacks } from './shopPacks';
import { snackPacks } from './snackPacks';
import { warungPacks } from './warungPacks';
import { workshopPacks } from './workshopPacks';

/**
 * The packs stand in the order of these spreads. A new group has to be spread here to be part of
 * the list, and each of its slugs needs a business type that names it with the same vertical, or
 * that test fails.
 */
export const BUSINESS_PACKS: readonly BusinessPack[] = [
  ...cafePacks,
  ...warungPacks,
  ...restaurantPacks,
  ...snackPacks,
  ...shopPacks,
  ...beautyPacks,
  ...healthPacks,
  ...workshopPacks,
  ...memberPacks,
];
