/*
 * Gives a bill line that has no item its name in three languages, from a fixed table keyed by the
 * part before the first ': '. A time line that the table lacks gets its names from
 * rentalLabelNames instead.
 */
import { lookUp } from '../money/lookUp.ts';
import { rentalLabelNames } from '../rental/bill/timeLineLabel.ts';

const WORDS: Readonly<Record<string, readonly [english: string, chinese: string]>> = {
  'Biaya batal': ['Cancellation fee', '取消费'],
  Denda: ['Fine', '罚款'],
  'Diskon sewa': ['Rental discount', '计时折扣'],
  'DP hangus': ['Deposit kept', '没收订金'],
  'Minimum belanja': ['Minimum spend', '最低消费'],
  'Tidak diambil': ['Not collected', '未领取'],
  'Waktu lewat': ['Overtime', '超时'],
};

interface Line {
  name: string;
  item_id?: string | null | undefined;
  line_kind?: string | null | undefined;
}

/** Lines that no catalog has and nobody has typed, in each language; a reason behind them stays as it was written. */
export function writtenNames({ name, item_id, line_kind }: Line): Record<string, string> | undefined {
  if (item_id) return undefined;
  // 'Denda: telat: 2 hari' gives the word 'Denda' and two further parts, which the same separator
  // joins again: 'Fine: telat: 2 hari'.
  const [word = '', ...reason] = name.split(': ');
  const words = lookUp(WORDS, word);
  if (!words) return line_kind === 'time' ? rentalLabelNames(name) : undefined;
  const [english, chinese] = words.map((text) => [text, ...reason].join(': '));
  return { 'id-ID': name, 'en-US': english!, 'zh-CN': chinese! };
}
