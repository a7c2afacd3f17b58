import { sameJson } from './sameJson.ts';

export interface RentalFieldChange {
  field: string;
  /** Null where the field is missing. */
  from: unknown;
  to: unknown;
}

/** The fields in which two records differ; a class's windows are compared one by one elsewhere. */
export function fieldChanges(before: object, after: object, prefix = ''): RentalFieldChange[] {
  const old = new Map<string, unknown>(Object.entries(before));
  const now = new Map<string, unknown>(Object.entries(after));
  return [...new Set([...old.keys(), ...now.keys()])]
    .filter((key) => key !== 'id' && key !== 'windows' && !sameJson(old.get(key), now.get(key)))
    .map((key) => ({ field: prefix + key, from: old.get(key) ?? null, to: now.get(key) ?? null }));
}
