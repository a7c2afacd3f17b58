/** What two bills have in common once their guests sit together: `target` stays, `source` goes. */
export type JoinRule<Row, Value> = (
  target: Value,
  source: Value,
  bills: { target: Row; source: Row },
) => Value;

/** A rule for each field, so that none is forgotten: a new one doesn't compile without. */
export type JoinRules<Row> = { [Field in keyof Required<Row>]: JoinRule<Row, Row[Field]> };

export const kept = <Value>(target: Value): Value => target;

export const added = <Value extends number | null | undefined>(target: Value, source: Value): Value =>
  target || source ? (((target ?? 0) + (source ?? 0)) as Value) : target;

export const either = <Value>(target: Value, source: Value): Value => target || source || target;

export const both = <List extends readonly unknown[] | undefined>(target: List, source: List): List =>
  target && source ? ([...target, ...source] as unknown as List) : (target ?? source);

/** No longer true of what the two have become. */
export const dropped = (): undefined => undefined;

export function join<Row extends object>(target: Row, source: Row, rules: JoinRules<Row>): Row {
  const joined = { ...target };
  for (const name of Object.keys(rules) as (keyof Row)[]) {
    const value = rules[name](target[name], source[name], { target, source });
    if (value !== target[name]) joined[name] = value;
  }
  return joined;
}

interface Seated {
  table_id: string | null;
  guest_count: number | null;
}

/** Two tills may each have made a bill for the guests of one table: they are counted once. */
export const guestsOfBoth: JoinRule<Seated, number | null> = (one, other, { target, source }) => {
  const isOneTable = target.table_id !== null && target.table_id === source.table_id;
  return isOneTable ? Math.max(one ?? 0, other ?? 0) || null : added(one, other);
};

interface Numbered {
  order_number: string;
}

/** By which the kitchen's tickets still call what has joined a bill. */
export const numbersOfBoth: JoinRule<Numbered, string[] | undefined> = (one = [], other = [], { source }) => [
  ...one,
  source.order_number,
  ...other,
];

interface Named {
  customer_id: string | null;
  customer_name?: string | undefined;
}

/** Of the one who has a name there; a member goes before a name that somebody has typed. */
export const nameOfBoth: JoinRule<Named, string | undefined> = (one, other, { target, source }) =>
  !target.customer_id && source.customer_id ? other : one || other;
