/** Where an id stands in a row or a request: `['body', 'lines', EACH, 'staff_id']`. */
export interface Place {
  steps: string[];
  /** Whose record it names. */
  table: string;
  /** Also by somebody who doesn't work at the outlet of that record. */
  anywhere?: true | undefined;
}

/** The step into each entry of a list or record. */
const EACH = '*';

interface Schema {
  type?: string;
  format?: string;
  const?: unknown;
  names?: string | null;
  anywhere?: true;
  properties?: Record<string, Schema>;
  patternProperties?: Record<string, Schema>;
  items?: Schema;
  anyOf?: Schema[];
  allOf?: Schema[];
}

/** All ids of records that a schema has, at any depth. Each has to say what it names. */
export function placesIn(schema: object, steps: string[] = []): Place[] {
  const {
    names,
    anywhere,
    properties = {},
    patternProperties = {},
    items,
    anyOf = [],
    allOf = [],
  } = schema as Schema;
  if (names) return [{ steps, table: names, anywhere }];
  if (names === undefined && isId(schema, steps))
    throw new Error(`${steps.join('.')}: say with IdOf what it names`);
  const each = [...(items ? [items] : []), ...Object.values(patternProperties)];
  return [
    ...[...anyOf, ...allOf].flatMap((part) => placesIn(part, steps)),
    ...each.flatMap((part) => placesIn(part, [...steps, EACH])),
    ...Object.entries(properties).flatMap(([name, part]) => placesIn(part, [...steps, name])),
  ];
}

/** Of another record than the one that it stands in. Names in Indonesian end like ids, too. */
function isId({ type, format, const: fixed }: Schema, steps: string[]): boolean {
  if (type !== 'string' || fixed !== undefined) return false;
  const name = steps.findLast((step) => step !== EACH) ?? '';
  return /_ids?$/.test(name) ? name !== 'name_id' : format === 'uuid' && name !== 'id';
}

/** The ids that stand there, each by what holds it and under which key. */
export function idsAt(
  within: unknown,
  [step, ...rest]: string[],
): [holder: Record<string, string>, key: string][] {
  if (typeof within !== 'object' || within === null) return [];
  const holder = within as Record<string, string>;
  const keys = step === EACH ? Object.keys(holder) : [step!];
  return rest.length > 0
    ? keys.flatMap((key) => idsAt(holder[key], rest))
    : keys.filter((key) => typeof holder[key] === 'string' && holder[key]).map((key) => [holder, key]);
}
