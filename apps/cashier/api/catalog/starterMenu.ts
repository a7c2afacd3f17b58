import type { SeedMenuAnswer, SeedMenuRequest } from '@meradin/wire/catalog/starterMenu';
import { apiSend } from '../http/client';

/** Whatever is on the menu already is skipped, so it can be sent again. */
export const seedMenuPack = (pick: SeedMenuRequest): Promise<SeedMenuAnswer> =>
  apiSend<SeedMenuAnswer>('POST', '/v1/onboarding/seed-menu', pick);
