import type { RentalPriceWindow } from '../types.ts';
import { fieldChanges, type RentalFieldChange } from './fieldChanges.ts';

/**
 * How a class's price windows changed. A name may repeat ("Malam" on weekdays and at weekends), so windows
 * that say the same belong together first, and the others go with the one of their name most like them.
 */
export function windowChanges(
  before: readonly RentalPriceWindow[],
  after: readonly RentalPriceWindow[],
): RentalFieldChange[] {
  const left = [...before];
  const changed = after.filter((window) => {
    const same = left.findIndex((old) => fieldChanges(old, window).length === 0);
    if (same !== -1) left.splice(same, 1);
    return same === -1;
  });
  const changes = changed.flatMap((window): RentalFieldChange[] => {
    const field = `windows.${window.name}`;
    const [closest] = left
      .filter(({ name }) => name === window.name)
      .map((old) => ({ old, fields: fieldChanges(old, window, `${field}.`) }))
      .sort((a, b) => a.fields.length - b.fields.length);
    if (!closest) return [{ field, from: null, to: window }];
    left.splice(left.indexOf(closest.old), 1);
    return closest.fields;
  });
  return [...changes, ...left.map((window) => ({ field: `windows.${window.name}`, from: window, to: null }))];
}
