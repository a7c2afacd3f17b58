import type { SeedMenuAnswer, SeedMenuRequest } from '@meradin/wire/catalog/starterMenu';
import { apiFetch } from '../http/client';
import { JSON_HEADERS } from '../http/request';

/** Whatever is on the menu already is skipped, so it can be sent again. */
export const seedMenuPack = (pick: SeedMenuRequest): Promise<SeedMenuAnswer> =>
  apiFetch<SeedMenuAnswer>('/v1/onboarding/seed-menu', {
    method: 'POST',
    headers: JSON_HEADERS,
    body: JSON.stringify(pick),
  });
