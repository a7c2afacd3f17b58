import { addAmounts } from '@meradin/domain/money/amounts';
import type { StaffLine } from '@meradin/wire/service/staffSums';

/** What one person has of a line that was sold. */
export interface StaffPart {
  line: StaffLine;
  /** Null where nobody is named. */
  staffId: string | null;
  name: string;
  role: 'utama' | 'berdua' | 'asisten' | 'produk' | 'tip' | null;
  /** Two who share a line are each credited with all of it, and whoever helps with nothing. */
  credited: number;
  commission?: number | undefined;
}

function roleOf(line: StaffLine, kind: string): NonNullable<StaffPart['role']> {
  if (line.kind === 'tip') return 'tip';
  if (line.kind === 'goods') return 'produk';
  if (kind === 'asisten') return 'asisten';
  return line.people.filter((person) => person.kind !== 'asisten').length > 1 ? 'berdua' : 'utama';
}

export const staffPartsOf = (lines: readonly StaffLine[]): StaffPart[] =>
  lines.flatMap((line): StaffPart[] =>
    line.people.length === 0
      ? [{ line, staffId: null, name: '', role: null, credited: line.amount }]
      : line.people.map(({ staff_id, name, kind, commission }) => {
          const role = roleOf(line, kind);
          const credited = role === 'asisten' ? 0 : line.amount;
          return { line, staffId: staff_id, name, role, credited, commission };
        }),
  );

/** What the outlet has sold of it: two who did something together are each credited with all of it, the till took it once. */
export function soldTogether(lines: readonly StaffLine[]): {
  sales: number;
  services: number;
  goods: number;
} {
  const sold = lines.filter(
    ({ kind, people }) => kind !== 'tip' && people.some((one) => one.kind !== 'asisten'),
  );
  const count = (wanted: StaffLine['kind']) =>
    sold.reduce((sum, { kind, qty }) => sum + (kind === wanted ? qty : 0), 0);
  return {
    sales: addAmounts(sold.map(({ amount }) => amount)),
    services: count('service'),
    goods: count('goods'),
  };
}
