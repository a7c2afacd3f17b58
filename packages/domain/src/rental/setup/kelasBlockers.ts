import type { RentalConfig } from '../config.ts';

export interface RentalKelasBlocker {
  kind: 'unit' | 'follower' | 'package' | 'kuota';
  name: string;
}

/** What still needs a class: its units, the classes and packages that take their price from it, prepaid hours. */
export function rentalKelasArchiveBlockers(
  { units, kelas, packages, kuota_products }: RentalConfig,
  kelasId: string,
): RentalKelasBlocker[] {
  const isOf = ({ kelas_id }: { kelas_id?: string }) => kelas_id === kelasId;
  return [
    ...units.filter(isOf).map(({ code }) => ({ kind: 'unit' as const, name: code })),
    ...kelas
      .filter((each) => each.follows_kelas_id === kelasId)
      .map(({ name }) => ({ kind: 'follower' as const, name })),
    ...packages.filter(isOf).map(({ name }) => ({ kind: 'package' as const, name })),
    ...kuota_products
      .filter((each) => isOf(each) && !each.archived)
      .map(({ name }) => ({ kind: 'kuota' as const, name })),
  ];
}
