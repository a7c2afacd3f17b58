import { moduleState } from '../outlet/moduleState.ts';

/** Only an outlet that has switched it off refuses to sell more than it has counted. */
export const oversellAllowed = (outlet: Parameters<typeof moduleState>[0]): boolean =>
  moduleState(outlet, 'jual_melebihi_stok') !== 'off';
