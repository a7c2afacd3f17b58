/*
 * Looks up the words for a fault by its name and shows them in small bold type; each name the prop
 * allows needs a text under `promoEditor.fault`.
 */
import type { PromoDraftError } from '@meradin/domain/promo/draft/validateDraft';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ProblemText } from '../../kit/text/ProblemText';
import type { TimesFault } from './offerTimes';

export function Fault({ name }: { name: PromoDraftError | 'rentalTargets' | TimesFault }) {
  const t = useT();
  return <ProblemText style={styles.fault}>{t(`promoEditor.fault.${name}`)}</ProblemText>;
}

const styles = StyleSheet.create({ fault: { fontSize: 13, lineHeight: 18, fontWeight: '700' } });
