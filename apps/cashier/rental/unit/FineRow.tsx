/*
 * Renders a row that opens the unit's 'fine' page. It appears only if the fine action is offered
 * here and the board's `lastPlayed` has an entry for this table; otherwise nothing is drawn. The
 * row itself charges nothing.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useGuarded } from '../../session/approval/useGuarded';
import { useRentalView } from '../session/useRentalBoard';
import { openUnitPage } from './unitPage';

/** Leads to a fine for the last guests of a unit, where there were any today. */
export function FineRow({ outletId, tableId }: { outletId: string; tableId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const { isOffered } = useGuarded('rental.session.fine');
  const hasPlayed = useRentalView(outletId).lastPlayed.has(tableId);
  // This return has to stay below the hooks: React needs them called in the same order on each
  // render, also when the row is hidden.
  if (!isOffered || !hasPlayed) return null;
  const text = t('rental.do.fine.lastGuests');
  return (
    <Press testID="fine-open" label={text} onPress={() => openUnitPage(tableId, 'fine')} style={styles.row}>
      <I.Coin size={18} color={theme.textSub} />
      <SubText numberOfLines={2} style={styles.text}>
        {text}
      </SubText>
      <I.Chevron size={16} color={theme.textMuted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, marginTop: -12 },
  text: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '500' },
});
