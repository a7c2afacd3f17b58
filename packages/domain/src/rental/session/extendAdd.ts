import type { RentalMode, RentalTerms } from '../types.ts';

/**
 * How an extension is sold: as a further "package", or as a "block" where the category charges added time at
 * once. Null when it is charged as it is played.
 */
export function rentalExtendAdd({
  mode,
  extendAs,
  minutes,
  terms,
}: {
  mode: RentalMode;
  extendAs: string;
  minutes: number;
  terms: RentalTerms;
}): { add: 'block' | 'package' | null; minutes?: number } {
  const sellsPackages = terms.packageExtendMode === 'choose' || terms.packageExtendMode === 'package';
  if (mode === 'package' && extendAs === 'package' && terms.package && sellsPackages) {
    return { add: 'package', minutes: terms.package.durationMin };
  }
  const upfront = mode !== 'open_table' && terms.addedTimeCharge === 'upfront' && minutes > 0;
  return { add: upfront ? 'block' : null };
}
