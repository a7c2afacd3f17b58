import { minimumOf } from '@meradin/domain/options/selection';
import type { Modifier, ModifierGroup } from '@meradin/wire/catalog/items';
import { newClientEventId } from '../../../api/write/clientEventId';
import { renamed } from '../itemNames';

export interface OptionRow {
  /** Also its event id: sending a row again makes no second option. */
  key: string;
  /** Missing until the server has it. */
  id?: string;
  name: string;
  /** What it adds to the price, perhaps with a minus; empty for nothing. */
  priceText: string;
  /** The same with some of the sizes, by their ids, where that is another price. */
  sizePrices: Readonly<Record<string, string>>;
  /** Of work that it makes faster: hours until it is ready; empty for the item's own time. */
  hoursText: string;
}

/** A group of options as it is typed. */
export interface GroupForm {
  /** As the server has it; missing until it is made. */
  group?: ModifierGroup;
  eventId: string;
  /** Whether the open item offers it. */
  isAttached: boolean;
  name: string;
  isMulti: boolean;
  isRequired: boolean;
  min: number;
  max: number;
  /** One of the options may be taken twice or more, such as a shot of espresso. */
  isRepeatable: boolean;
  rows: readonly OptionRow[];
}

const NAME = 'id-ID';

export const newRow = (): OptionRow => ({
  key: newClientEventId(),
  name: '',
  priceText: '',
  sizePrices: {},
  hoursText: '',
});

const rowOf = ({
  id,
  name_localized,
  price_delta_minor,
  size_overrides,
  turnaround_minutes,
}: Modifier): OptionRow => ({
  key: newClientEventId(),
  id,
  name: name_localized[NAME] ?? '',
  priceText: price_delta_minor === 0 ? '' : String(price_delta_minor),
  sizePrices: Object.fromEntries(
    Object.entries(size_overrides ?? {}).map(([size, price]) => [size, String(price)]),
  ),
  hoursText: turnaround_minutes ? String(turnaround_minutes / 60) : '',
});

export function groupForm(group?: ModifierGroup): GroupForm {
  const least = group ? minimumOf(group) : 0;
  const max = group?.selection_max ?? 1;
  return {
    group,
    eventId: newClientEventId(),
    isAttached: group !== undefined,
    name: group?.name_localized[NAME] ?? '',
    isMulti: max > 1,
    isRequired: least > 0,
    min: Math.max(1, least),
    max: Math.max(2, max),
    isRepeatable: group?.allow_quantity === true,
    rows: group?.modifiers.length ? group.modifiers.map(rowOf) : [newRow()],
  };
}

export const ruleOf = ({ isMulti, isRequired, min, max }: GroupForm) => {
  const selection_max = isMulti ? max : 1;
  return {
    is_required: isRequired,
    selection_min: isRequired ? Math.min(min, selection_max) : 0,
    selection_max,
  };
};

const isNamed = ({ name }: OptionRow) => name.trim() !== '';

/** A group without options asks nothing. */
export const canSave = (form: GroupForm): boolean => form.name.trim() !== '' && form.rows.some(isNamed);

/** Whether closing the form loses something. */
export const isChanged = (form: GroupForm): boolean => said(form) !== said(groupForm(form.group));

/** What a person has said in it: neither its ids nor rows that were only added. */
const said = ({ eventId: _id, group: _stored, rows, ...rule }: GroupForm): string =>
  JSON.stringify([
    rule,
    rows.filter((row) => row.id || isNamed(row) || row.priceText).map(({ key: _key, ...row }) => row),
  ]);

type Group = Pick<
  ModifierGroup,
  'name_localized' | 'is_required' | 'selection_min' | 'selection_max' | 'allow_quantity'
>;
type Option = Pick<
  Modifier,
  'name_localized' | 'price_delta_minor' | 'size_overrides' | 'turnaround_minutes'
> & {
  display_order?: number;
};

export const wantedGroup = (form: GroupForm): Group => ({
  name_localized: renamed(form.group?.name_localized, form.name),
  ...ruleOf(form),
  ...(form.isRepeatable !== (form.group?.allow_quantity ?? false) && { allow_quantity: form.isRepeatable }),
});

/** What has to be sent, in order. Rows without a name ask for nothing. */
export function wantedOptions({ rows, group }: GroupForm): { row: OptionRow; option: Option }[] {
  const known = new Map(group?.modifiers.map((option) => [option.id, option]));
  const ids = rows.map(({ id = '' }) => id);
  const asStored = [
    ...[...known.keys()].filter((id) => ids.includes(id)),
    ...ids.filter((id) => !known.has(id)),
  ];
  const isMoved = ids.some((id, at) => id !== asStored[at]);
  return rows.flatMap((row, at) => {
    if (!isNamed(row)) return [];
    const before = known.get(row.id ?? '');
    const size_overrides = Object.fromEntries(
      Object.entries(row.sizePrices).flatMap(([size, text]) =>
        text === '' ? [] : [[size, Number(text) || 0]],
      ),
    );
    const hasSizePrices = Object.keys({ ...before?.size_overrides, ...size_overrides }).length > 0;
    const turnaround_minutes = Math.round(Number(row.hoursText) * 60) || 0;
    const option = {
      name_localized: renamed(before?.name_localized, row.name),
      price_delta_minor: Number(row.priceText) || 0,
      ...(hasSizePrices && { size_overrides }),
      ...(turnaround_minutes !== (before?.turnaround_minutes ?? 0) && { turnaround_minutes }),
      ...(isMoved && { display_order: at + 1 }),
    };
    return [{ row, option }];
  });
}

/** Only what differs, since a colleague may have changed the rest; null when nothing does. */
export function differing<Fields extends object>(wanted: Fields, stored: Fields): Partial<Fields> | null {
  const changed = Object.entries(wanted).filter(
    ([field, value]) => JSON.stringify(value) !== JSON.stringify(stored[field as keyof Fields]),
  );
  return changed.length > 0 ? (Object.fromEntries(changed) as Partial<Fields>) : null;
}
