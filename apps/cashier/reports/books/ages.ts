import type { Age } from '@meradin/wire/books/aging';

/** In the order in which they are told. */
export const AGES: readonly Age[] = ['0_30', '31_60', '61_90', '90_plus'];
