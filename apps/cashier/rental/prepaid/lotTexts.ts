import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';

/** "14/08/2026", in every language the way it is written here; "" for hours that don't expire. */
export const lastDayText = ({ last_day }: Pick<PrepaidLot, 'last_day'>): string =>
  (last_day ?? '').split('-').reverse().join('/');
