import { barber } from './barber/barber.ts';
import { cafe } from './cafe.ts';
import { gym } from './gym/gym.ts';
import { hall } from './hall/hall.ts';
import { laundry } from './laundry/laundry.ts';
import type { SampleBusiness } from './sampleBusiness.ts';
import { shop } from './shop/shop.ts';

/** What a new data file begins with, in the order in which the sign-ins are printed. A further one is a line here. */
export const sampleBusinesses: readonly SampleBusiness[] = [cafe, hall, shop, laundry, barber, gym];
