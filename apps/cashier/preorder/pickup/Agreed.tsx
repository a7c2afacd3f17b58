/*
 * Puts together one line of small text from up to four sentences: the order's number, its day, the
 * agreed terms and the date from which the deposit is lost. Sentences that don't apply are false
 * or empty and drop out before joining.
 */
import { agreedDpCap } from '@meradin/domain/preorder/endingMoney';
import { StyleSheet } from 'react-native';
import { SubText } from '../../kit/text/Text';
import { saidNumber, type Words } from '../../titipan/board/goodsWords';
import { dayWithin } from '../board/dayText';
import type { Preorder } from '../board/preorder';
import { agreedTerms, termsText } from '../visit/termsText';

/** Since when it is ordered, and what the customer agreed to then: for whoever is asked about it later. */
export function Agreed({ chosen, words, isOne }: { chosen: Preorder; words: Words; isOne: boolean }) {
  const { t } = words;
  // Gets null where the nota passes the outlet's settings, so no present settings can stand in for
  // what was agreed.
  const terms = agreedTerms(chosen, null);
  const { forfeit_deadline: until } = chosen.place;
  // A date is told only if there is one, the terms agreed to losing the deposit, and the cap on
  // that is above 0.
  const isDated = until !== null && terms?.dp_forfeit_enabled === true && agreedDpCap(chosen) > 0;
  // The number is needed only where several orders are shown. When the date is told, the terms are
  // worded with forfeiting switched off, or the text would speak of it twice. Without a date the
  // terms keep their own sentence about it.
  const text = [
    !isOne && `${saidNumber(chosen)}:`,
    t('preorderPickup.ordered', { day: dayWithin(chosen.created_at, words) }),
    termsText(isDated ? { ...terms, dp_forfeit_enabled: false } : terms, t),
    isDated && t('preorderPickup.forfeit', { day: dayWithin(until, words) }),
  ];
  return <SubText style={styles.agreed}>{text.filter(Boolean).join(' ')}</SubText>;
}

const styles = StyleSheet.create({
  agreed: { paddingTop: 12, paddingBottom: 8, fontSize: 13, lineHeight: 18 },
});
