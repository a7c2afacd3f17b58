/** Stands in a text for its count, so that the text can be cut short without it. */
export const COUNT_MARK = '\u0001';

export interface SplitLabel {
  before: string;
  /** With what separates it from the words on either side, which stays on its line. */
  count: (n: string) => string;
  after: string;
  hasCount: boolean;
}

export function splitCountLabel(label: string): SplitLabel {
  const at = label.indexOf(COUNT_MARK);
  if (at < 0) return { before: label, count: () => '', after: '', hasCount: false };
  const before = label.slice(0, at);
  const after = label.slice(at + COUNT_MARK.length);
  const [left = ''] = before.match(/[\s·]*$/) ?? [];
  const [right = ''] = after.match(/^[\s·]*/) ?? [];
  const firm = (separator: string) => separator.replace(/\s/g, '\u00a0');
  return {
    before: before.slice(0, before.length - left.length),
    count: (n) => firm(left) + n + firm(right),
    after: after.slice(right.length),
    hasCount: true,
  };
}
