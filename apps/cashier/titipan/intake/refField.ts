import { isLeftInPieces } from '@meradin/domain/titipan/leftInPieces';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';

export type RefKind = 'none' | 'plate' | 'serial' | 'custom';

/** By what things are told apart beside their owner's name. */
export interface RefField {
  kind: RefKind;
  /** Of a field that the outlet has named itself. */
  label: string | null;
  required: boolean;
}

const KINDS: readonly string[] = ['none', 'plate', 'serial', 'custom'];

export function refFieldOf(settings: TitipanSettings | null | undefined): RefField {
  const { ref_field = 'none', ref_required, ref_field_label } = settings ?? {};
  const label = ref_field === 'custom' ? (ref_field_label?.trim() ?? '') : null;
  // Nobody can be asked for something without a name.
  const kind = KINDS.includes(ref_field) && label !== '' ? ref_field : 'none';
  return { kind, label: label || null, required: kind !== 'none' && ref_required === true };
}

type Settings = TitipanSettings | null | undefined;

export const isVehicles = (settings: Settings): boolean => refFieldOf(settings).kind === 'plate';

/** A vehicle is one thing, and so is a cat. */
export const hasBags = (settings: Settings): boolean =>
  !isVehicles(settings) && settings?.counts_bags !== false;

/** Whether a count is worth saying: washes are in one bag, but of shoes nobody may have counted the other pairs. */
export const tellsBags = (bags: number, isBagged: boolean, outlet: Outlet | undefined): boolean =>
  isBagged && (bags > 1 || !isLeftInPieces(outlet?.business_type));

export const printsBagLabels = (settings: TitipanSettings | null | undefined): boolean =>
  settings?.print_bag_labels === true && hasBags(settings);

export const formatRef = (kind: RefKind, typed: string): string =>
  kind === 'plate' ? typed.toUpperCase().replace(/\s+/g, ' ').trimStart() : typed;

/** What a serial number looks like. An IMEI with a wrong digit is worth a look, and no more. */
export function checkRef(kind: RefKind, typed: string): { as: 'imei' | 'serial' | null; warn: boolean } {
  const digits = typed.replace(/[\s-]/g, '');
  if (kind !== 'serial' || digits === '') return { as: null, warn: false };
  if (!/^\d{15}$/.test(digits)) return { as: 'serial', warn: false };
  return { as: 'imei', warn: !hasCheckDigit(digits) };
}

/** From the right, every second digit counts twice. */
function hasCheckDigit(digits: string): boolean {
  const sum = [...digits].reverse().reduce((total, sign, at) => {
    const value = Number(sign) * (at % 2 === 1 ? 2 : 1);
    return total + (value > 9 ? value - 9 : value);
  }, 0);
  return sum % 10 === 0;
}

const bare = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '');

export function refMatches(ref: string | null, typed: string): boolean {
  const wanted = bare(typed);
  return wanted !== '' && ref !== null && bare(ref).includes(wanted);
}
