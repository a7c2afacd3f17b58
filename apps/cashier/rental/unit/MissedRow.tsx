/*
 * Renders a row that opens the unit's 'missed' page, if that action is offered. When a refused
 * start is known for the table, the row changes its text and turns rose, but leads to the same
 * page.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useGuarded } from '../../session/approval/useGuarded';
import { useRefusedStart } from '../session/refusedStart';
import { openUnitPage } from './unitPage';

/** Leads to writing down guests who played although no till had started their time. */
export function MissedRow({ tableId, clock }: { tableId: string; clock: (second: number) => string }) {
  const t = useT();
  const theme = useThemeOnly();
  const { isOffered } = useGuarded('rental.session.missed');
  const refused = useRefusedStart(tableId);
  // Placed after the hooks, which have to run on each render whether or not the row is shown.
  if (!isOffered) return null;
  // The refused request carries its start time in its body; `Number` turns it into the seconds
  // that `clock` expects.
  const text = refused
    ? t('rental.missed.refusedTpl', { time: clock(Number(refused.body.started_at_device)) })
    : t('rental.missed.row');
  // One colour for icon and text, so that both point to the refused start together.
  const ink = refused ? theme.tonesRose.fg : theme.textSub;
  return (
    <Press
      testID="missed-open"
      label={text}
      onPress={() => openUnitPage(tableId, 'missed')}
      style={styles.row}
    >
      <I.Clock size={18} color={ink} />
      <Text numberOfLines={2} style={[styles.text, { color: ink }]}>
        {text}
      </Text>
      <I.Chevron size={16} color={theme.textMuted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, marginTop: -12 },
  text: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '500' },
});
