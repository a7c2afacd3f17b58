/*
 * Shows the running shift on a scrolling page, with the button for ending it fixed below. One
 * report feeds both the cash card and the sales, which stay away until it is there; the drawer
 * actions and the movements don't wait for it. Permissions decide the rest. The button just asks
 * for the close, and the sheet itself is drawn elsewhere.
 */
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import type { Shift } from '../../api/shift/shifts';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { clockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { useCan } from '../../session/permissions/useCan';
import { useCashCountBlind } from '../cashCount';
import { DrawerActions } from '../movements/DrawerActions';
import { MovementList } from '../movements/MovementList';
import { NoteRow } from '../NoteRow';
import { useShift } from '../ShiftContext';
import { ExpectedCash } from './ExpectedCash';
import { openCloseShift } from './isClosingShift';
import { SalesSoFar } from './SalesSoFar';
import { useRunningReport } from './useRunningReport';

/** How the shift stands right now, and the way to end it. */
export function ShiftView() {
  // The check sits here so that Running and its hooks can count on a shift; without one, nothing
  // is drawn.
  const { shift } = useShift();
  return shift && <Running shift={shift} />;
}

function Running({ shift }: { shift: Shift }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  // The room for the expected cash is worked out from this: 16 of page padding and 16 of card
  // padding on either side make the 64 taken off below, so a window 400 wide leaves 336. A change
  // to either padding has to change that number too.
  const { width } = useWindowDimensions();
  const { labelOf } = usePaymentMethods();
  // Once there is a report, an error is no longer shown, so figures that have been loaded stay up
  // without a warning.
  const { report, error } = useRunningReport(shift);
  // Looked up by the shift's outlet and passed to both blocks of figures, so that they agree on
  // whether the count is blind.
  const isBlind = useCashCountBlind(shift.outlet_id);
  // The two permissions are independent: someone who may close but not take payments sees the
  // button without the drawer actions and movements.
  const takesMoney = useCan('sales.payment.take');
  const canClose = useCan('shift.close');
  return (
    <View style={[styles.screen, { backgroundColor: theme.frameBg }]}>
      <ScrollView style={styles.fill} contentContainerStyle={styles.page}>
        {!report && error !== null && (
          <NoteRow
            tone={theme.tonesRose}
            icon={I.AlertTri}
            text={translateApiError(error, t, 'closeShift.loadFailed')}
          />
        )}
        {report && (
          <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
            <Text style={[styles.since, { color: theme.textMuted }]}>
              {t('closeShift.sinceTpl', {
                name: report.cashier_name,
                time: clockAt(report.opened_at, locale),
              })}
            </Text>
            <ExpectedCash report={report} isBlind={isBlind} room={width - 64} />
          </View>
        )}
        {takesMoney && (
          <>
            <DrawerActions />
            <MovementList shift={shift} />
          </>
        )}
        {report && <SalesSoFar report={report} labelOf={labelOf} isBlind={isBlind} />}
      </ScrollView>
      {canClose && (
        <View style={styles.foot}>
          <PrimaryCta label={t('closeShift.title.preview')} onPress={openCloseShift} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, borderTopLeftRadius: 22, borderTopRightRadius: 22 },
  fill: { flex: 1 },
  page: { padding: 16, gap: 12 },
  card: { padding: 16, gap: 12, borderRadius: 18 },
  since: { fontSize: 14, lineHeight: 19 },
  foot: { paddingHorizontal: 16, paddingVertical: 12 },
});
