import type { SettingChange } from '@meradin/wire/reports/auditLog';

type Fields = Record<string, unknown>;
/** A way to pay: one that the program knows, or one of the outlet's own. */
interface Method {
  method?: string;
  id?: string;
  name?: string;
  enabled: boolean;
}

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

/** What `noteSetting` has left, in the few words that a log has room for. */
export function settingChanges(event_type: string, { before, after, name }: Fields): SettingChange[] {
  if (!isFields(before) || !isFields(after)) return [];
  return Object.keys(after).flatMap((field) => {
    const [from, to] = [before[field], after[field]];
    if (event_type === 'module_switched')
      return { field: 'module', name: field, from: plain(from), to: plain(to) };
    if (event_type === 'rights_changed') {
      // Of a role, by its name and the right's; else of the person.
      const isOfRole = field.includes(':');
      return {
        field: isOfRole ? 'right' : field,
        name: isOfRole ? field : String(name),
        from: plain(from),
        to: plain(to),
      };
    }
    if (field === 'methods' || field === 'own_methods')
      return methodChanges(from as Method[], to as Method[]);
    return { field, from: plain(from), to: plain(to) };
  });
}

/** A list of names as one text. */
const plain = (value: unknown): SettingChange['from'] =>
  Array.isArray(value) && value.every((each) => typeof each === 'string') ? value.join() : plainOne(value);
const plainOne = (value: unknown): SettingChange['from'] =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? value : null;

function methodChanges(from: readonly Method[], to: readonly Method[]): SettingChange[] {
  const keyOf = ({ id, method }: Method) => id ?? method;
  const all = [...to, ...from.filter((old) => !to.some((each) => keyOf(each) === keyOf(old)))];
  const switched = all.flatMap((each) => {
    const [was = false, is = false] = [from, to].map(
      (list) => list.find((other) => keyOf(other) === keyOf(each))?.enabled,
    );
    return was === is ? [] : { field: 'method', name: each.name ?? each.method, from: was, to: is };
  });
  // Only their names or their order.
  return switched.length > 0 ? switched : [{ field: 'methods', from: null, to: null }];
}
