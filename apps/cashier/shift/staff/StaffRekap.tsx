/*
 * Draws the staff summary of a shift as a titled list with buttons for payouts and printing.
 * `rekapRows` turns the summary into rows, and each row takes one of three forms: a link to the
 * sales nobody is named on, a person who unfolds, or a plain line. Which people are unfolded is
 * kept in `StaffRekap`; `Person` and `Row` only draw what they are given. Whatever leads to
 * another screen goes through `leaveTo`, while printing leaves the view where it is.
 */
import type { StaffSummary } from '@meradin/wire/service/staffSums';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useHasPrinter } from '../../printer/useHasPrinter';
import { useCapMode } from '../../session/permissions/useCan';
import { requestServiceKomisi, requestServiceTransaksi } from '../../shell/serviceRequests';
import { printStaffSummaryReceipt } from './printRekap';
import { type RekapRow, rekapRows, rekapTitleKey } from './rekapRows';

/** What everybody did in a shift, with the way to what they get. A tap on somebody shows their work. */
export function StaffRekap({
  summary,
  onLeave = () => {},
}: {
  summary: StaffSummary | undefined;
  /** Its buttons lead to other screens. */
  onLeave?: () => void;
}) {
  // Holds row keys, which for people are their ids, so the right person stays unfolded when the
  // summary changes order. Several can be open at once: a tap on "a" in ["a", "b"] leaves ["b"].
  const [open, setOpen] = useState<readonly string[]>([]);
  const t = useT();
  const lang = useCurrentLang();
  const theme = useThemeOnly();
  // Only "deny" hides the payout button; any other mode shows it.
  const mayPay = useCapMode('service.commission.pay') !== 'deny';
  const hasPrinter = useHasPrinter();
  const rows = rekapRows(summary, t);
  // Has to stay below the hooks, since React needs the same ones on each render. `rekapRows` takes
  // an undefined summary and gives no rows for it, so it can run before this check.
  if (!summary || rows.length === 0) return null;
  const title = t(rekapTitleKey(summary));
  // The request is made first, so it already stands when `onLeave` lets the owner take this view
  // down.
  const leaveTo = (go: () => void) => {
    go();
    onLeave();
  };
  return (
    <View role="group" aria-label={title} style={[styles.rows, { borderColor: theme.rowRule }]}>
      <Text style={styles.title}>{title}</Text>
      {rows.map((row) =>
        row.isOpen ? (
          <Press key={row.key} label={row.label} onPress={() => leaveTo(requestServiceTransaksi)}>
            <Row row={row} color={theme.tonesGold.fg} />
          </Press>
        ) : row.work?.length ? (
          <Person
            key={row.key}
            row={row}
            isOpen={open.includes(row.key)}
            onToggle={() =>
              setOpen(open.includes(row.key) ? open.filter((key) => key !== row.key) : [...open, row.key])
            }
          />
        ) : (
          <Row key={row.key} row={row} color={theme.textSub} />
        ),
      )}
      <View style={styles.buttons}>
        {mayPay && (
          <GhostButton onPress={() => leaveTo(requestServiceKomisi)}>{t('payouts.title')}</GhostButton>
        )}
        {hasPrinter && (
          <GhostButton icon={I.Print} onPress={() => printStaffSummaryReceipt(summary, t, lang)}>
            {t('rekap.print')}
          </GhostButton>
        )}
      </View>
    </View>
  );
}

/**
 * Gets only rows with at least one piece of work. The label serves as the React key of each work
 * line, so labels within one person must differ.
 */
function Person({ row, isOpen, onToggle }: { row: RekapRow; isOpen: boolean; onToggle: () => void }) {
  const { textMuted } = useThemeOnly();
  const Chevron = isOpen ? I.ChevronU : I.ChevronD;
  return (
    <>
      <Press label={row.label} expanded={isOpen} onPress={onToggle} style={[styles.row, styles.open]}>
        <SubText style={styles.text}>{row.label}</SubText>
        <Text style={styles.amount}>{row.value}</Text>
        <Chevron size={16} color={textMuted} />
      </Press>
      {isOpen &&
        row.work?.map(({ label, value }) => (
          <View key={label} style={[styles.row, styles.work]}>
            <MutedText numberOfLines={1} style={styles.text}>
              {label}
            </MutedText>
            <MutedText style={styles.amount}>{value}</MutedText>
          </View>
        ))}
    </>
  );
}

/**
 * On an open row the colour covers label and amount, and the row is 44 high because it is pressed
 * as a whole. On other rows it tints the label alone. A person without work or tips ends up here
 * too, as there is nothing to unfold.
 */
const Row = ({ row, color }: { row: RekapRow; color: string }) => (
  <View style={[styles.row, row.isOpen && styles.open]}>
    <Text style={[styles.text, { color }]}>{row.label}</Text>
    <Text style={[styles.amount, row.isOpen && { color }]}>{row.value}</Text>
  </View>
);

/**
 * The 28 to the right of `work` is the chevron's 16 plus the row's gap of 12, which lines the
 * amounts up. Change one and the others have to follow.
 */
const styles = StyleSheet.create({
  rows: { marginHorizontal: 8, paddingTop: 8, borderTopWidth: 1 },
  title: { fontSize: 14, lineHeight: 24, fontWeight: '700' },
  row: { minHeight: 28, flexDirection: 'row', alignItems: 'center', gap: 12 },
  open: { minHeight: 44 },
  /** Below the amount, not below the arrow. */
  work: { paddingLeft: 12, paddingRight: 28 },
  text: { flex: 1, fontSize: 14, lineHeight: 19, fontWeight: '500' },
  amount: { fontSize: 14, lineHeight: 19, fontWeight: '600', fontVariant: ['tabular-nums'] },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingVertical: 8 },
});
