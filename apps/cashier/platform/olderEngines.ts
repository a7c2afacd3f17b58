// What we write as `lib` allows, and Android's engine, Chrome before 110 or Safari before 16 don't have.

type List = unknown[];
type Compare = (one: unknown, other: unknown) => number;
type Test = (value: unknown, index: number, list: List) => unknown;

/** Arrays and lists of bytes alike. */
const lists = {
  at(this: List, index: number) {
    return this[placeOf(this, index)];
  },
  findLast(this: List, test: Test, self?: unknown) {
    return this[lists.findLastIndex.call(this, test, self)];
  },
  findLastIndex(this: List, test: Test, self?: unknown) {
    let index = this.length - 1;
    while (index >= 0 && !test.call(self, this[index], index, this)) index -= 1;
    return index;
  },
  toReversed(this: List) {
    return copyOf(this).reverse();
  },
  toSorted(this: List, compare?: Compare) {
    return copyOf(this).sort(compare);
  },
  with(this: List, index: number, value: unknown) {
    const place = placeOf(this, index);
    if (!(place >= 0 && place < this.length)) throw new RangeError(`Invalid index: ${index}`);
    const copy = copyOf(this);
    copy[place] = value;
    return copy;
  },
};

bring(Array.prototype, {
  ...lists,
  toSpliced(this: List, ...change: [number, number, ...List]) {
    const copy = copyOf(this);
    copy.splice(...change);
    return copy;
  },
});
bring(Object.getPrototypeOf(Uint8Array.prototype), lists);
bring(String.prototype, {
  at(this: string, index: number) {
    return this[placeOf(this, index)];
  },
});
bring(Object, {
  hasOwn: (record: object, key: PropertyKey) => Object.getOwnPropertyDescriptor(record, key) !== undefined,
});
if (typeof AbortSignal !== 'undefined') {
  bring(AbortSignal, {
    timeout(ms: number) {
      const limit = new AbortController();
      setTimeout(() => limit.abort(), ms);
      return limit.signal;
    },
  });
}

function placeOf({ length }: { length: number }, index: number): number {
  const whole = Math.trunc(index) || 0;
  return whole < 0 ? length + whole : whole;
}

/** A gap in an array becomes `undefined`, which `slice` wouldn't do. */
function copyOf(list: List): List {
  return Array.isArray(list) ? Array.from(list) : (list as List).slice();
}

function bring(owner: object, members: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(members)) {
    // Not to be found by `for … in`, as those of an engine aren't.
    if (!(name in owner)) Object.defineProperty(owner, name, { value, writable: true, configurable: true });
  }
}
