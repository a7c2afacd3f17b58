/*
 * Shows a card that leads to the shift view, with the expected cash on it where the viewer may
 * know the amount and a plain title elsewhere. The decision falls in steps, each in a component of
 * its own: whether there is a card, whether the amount may show, and only then the running report
 * is asked for. Hooks can't be called conditionally, so merging these components would ask for the
 * report on behalf of people who never get to see it.
 */
import { StyleSheet, View } from 'react-native';
import type { Shift } from '../../api/shift/shifts';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt } from '../../kit/format/clock';
import { shortMoney } from '../../kit/format/shortMoney';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useCashierTheme } from '../../kit/theme/useTheme';
import { openView, useCurrentView } from '../../shell/currentView';
import { shiftCashMode, useCashCountBlind } from '../cashCount';
import { outletCashModeOf } from '../outletCashMode';
import { useShift } from '../ShiftContext';
import { useShiftGate } from '../shiftGate';
import { useMayClose } from '../useMayClose';
import { useMaySeeShift } from './shiftViewCaps';
import { useRunningReport } from './useRunningReport';

/** It stands there all day, and the server adds up the whole shift for each answer. */
const GLANCE_MS = 60_000;

/** In the rail: what the drawer holds at this moment, and the way to the running shift, or into one. */
export function DrawerCard() {
  const t = useT();
  const { shift } = useShift();
  const isNone = useShiftGate().state === 'open';
  // The right to close a shift also decides who is offered the way into one.
  const mayOpen = useMayClose();
  const maySee = useMaySeeShift();
  if (!maySee) return null;
  if (shift) return <OfShift shift={shift} />;
  return isNone && mayOpen && <Card figure={t('shiftNow.title')} />;
}

function OfShift({ shift }: { shift: Shift }) {
  const t = useT();
  const isBlind = useCashCountBlind(shift.outlet_id);
  const mayCount = useMayClose();
  const mode = shiftCashMode(shift.cash_drawer_mode, outletCashModeOf(shift.outlet_id));
  // One reason is enough to keep the amount off the card: a blind count, no right to count, or a
  // drawer in mode 'none'.
  if (isBlind || !mayCount || mode === 'none') return <Card shift={shift} figure={t('shiftNow.title')} />;
  return <WithTotal shift={shift} />;
}

function WithTotal({ shift }: { shift: Shift }) {
  const t = useT();
  const { report } = useRunningReport(shift, { newsMs: GLANCE_MS });
  // The title fills in until the report has come. The check is on the report and not on its
  // amount, so an expected cash of 0 is shown as an amount.
  return <Card shift={shift} figure={report ? shortMoney(report.expected_cash) : t('shiftNow.title')} />;
}

function Card({ shift, figure }: { shift?: Shift; figure: string }) {
  const t = useT();
  const locale = useLocale();
  const { theme, sidebarExpanded: isWide } = useCashierTheme();
  const isOpen = useCurrentView() === 'shift';
  const ink = isOpen ? theme.brandText : theme.text;
  // Where the figure is the title itself, the Set leaves it in the label once, so that it isn't
  // read out twice.
  return (
    <Press
      testID="drawer-card"
      label={[...new Set([t('shiftNow.title'), figure])].join(', ')}
      selected={isOpen}
      onPress={() => openView('shift')}
      style={[
        styles.card,
        isWide && styles.wide,
        { backgroundColor: isOpen ? theme.brandTint : theme.frameBg },
      ]}
    >
      <I.Wallet size={18} color={isOpen ? theme.brandText : theme.textSub} />
      <View style={isWide && styles.words}>
        <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.figure, { color: ink }]}>
          {figure}
        </Text>
        {isWide && shift?.cashier_name && (
          <Text numberOfLines={1} style={[styles.since, { color: theme.textMuted }]}>
            {t('closeShift.sinceTpl', {
              name: shift.cashier_name,
              time: clockAt(shift.opened_at, locale),
            })}
          </Text>
        )}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  card: {
    minHeight: 52,
    marginVertical: 8,
    paddingHorizontal: 4,
    paddingVertical: 6,
    gap: 2,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
  wide: { flexDirection: 'row', gap: 12, paddingHorizontal: 14 },
  words: { flex: 1 },
  figure: { fontSize: 11.5, lineHeight: 15, fontWeight: '700', fontVariant: ['tabular-nums'] },
  since: { fontSize: 12, lineHeight: 16 },
});
