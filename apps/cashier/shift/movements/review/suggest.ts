import { noteKey } from '@meradin/domain/shift/payOuts';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { MovementPurpose } from '@meradin/wire/shift/tillMovements';
import type { ExpenseCategory } from '../../../api/shift/expenseCategories';
import { costAt, type ReasonChoice } from '../reasons';
import type { ReviewItem } from './reviewRows';

export interface Suggestion {
  purpose: MovementPurpose;
  /** Why: the same note just now or earlier, a usual reason, or a word of the note. */
  source: 'session' | 'history' | 'reason' | 'word';
  at?: string;
  word?: string;
}

/** Words by which notes give themselves away, by the key of the expense category. */
const WORDS: Record<string, string> = {
  bahan: 'es batu susu kopi gula teh roti telur beras ayam daging sayur buah minyak tepung bumbu',
  gas_air: 'gas elpiji galon air',
  kebersihan: 'sabun lap pel sapu tisu sampah pembersih kebersihan',
  transport: 'bensin ojek ongkir kirim kurir tol solar transport',
  retribusi: 'parkir retribusi iuran keamanan',
  gaji: 'gaji upah lembur honor',
  listrik: 'listrik token pln',
  sewa: 'sewa kontrakan',
};
const CATEGORY_OF = new Map(
  Object.entries(WORDS).flatMap(([key, words]) => words.split(' ').map((word) => [word, key] as const)),
);

/** What the cash was probably for. Only the same note names a person: others may have the same name. */
export function suggestFor(
  item: Pick<ReviewItem, 'noteKey' | 'rows'>,
  known: {
    /** What was said in this review, by note. */
    session: ReadonlyMap<string, MovementPurpose>;
    reasons: readonly ReasonChoice[];
    categories: readonly ExpenseCategory[];
    /** Where the cash was paid out. */
    outlet: Outlet | undefined;
  },
): Suggestion | undefined {
  const { noteKey: key, rows } = item;
  if (!key) return undefined;
  const said = known.session.get(key);
  if (said) return { purpose: said, source: 'session' };
  const earlier = rows.find((row) => row.earlier)?.earlier;
  if (earlier) return { purpose: earlier.purpose, source: 'history', at: earlier.at };
  const usual = known.reasons.find(({ text, purpose }) => purpose?.category_id && noteKey(text) === key);
  if (usual) return { purpose: usual.purpose!, source: 'reason' };
  for (const word of key.split(' ')) {
    const meant = costAt(known.outlet, CATEGORY_OF.get(word));
    const category = known.categories.find((each) => each.key === meant);
    if (category) return { purpose: { kind: 'expense', category_id: category.id }, source: 'word', word };
  }
  return undefined;
}
