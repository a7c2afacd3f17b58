import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { patchOutlet } from '../../../api/outlet/outlets';
import { useT } from '../../../i18n/I18nProvider';
import { shopKey } from '../../../i18n/shopKey';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { fmtIDR } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ButtonSheet } from '../../../kit/modal/ButtonSheet';
import { Note } from '../../../kit/settings/Note';
import { trackSave } from '../../../kit/settings/saveStatus';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useSession } from '../../../session/SessionContext';
import { compareBill, orderTypeName, type TaxChange, taxChangePatch, taxConfirmContent } from './taxChange';

/** What a change of the taxes does to a bill, before it is saved. */
export function TaxChangeConfirmSheet(props: { outlet: Outlet; change: TaxChange; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { busy, problem, attempt } = useAttempt();
  const { change, onClose } = props;
  // The question stays as it was asked while the answer changes the outlet below it.
  const [outlet] = useState(props.outlet);
  const { title, cta, remarks } = taxConfirmContent(t, outlet, change);
  const bill = compareBill(t, outlet, change);
  const { staffName } = useSession().session;
  const recorded = staffName ? [t('taxEdit.confirm.recordedTpl', { name: staffName })] : [];

  const save = () =>
    attempt(async () => {
      await trackSave(patchOutlet(outlet.id, taxChangePatch(outlet, change)));
      onClose();
    });

  const total = { label: t('totals.total'), now: bill.totalNow, next: bill.totalNext };
  return (
    <ButtonSheet
      busy={busy}
      onClose={onClose}
      icon={I.Percent}
      title={title}
      titleLines={2}
      subtitle={outlet.name}
      width={520}
      beside={
        <GhostButton onPress={onClose} disabled={busy} style={styles.button}>
          {t('common.cancel')}
        </GhostButton>
      }
      label={cta}
      onPress={() => void save()}
    >
      <View style={styles.content}>
        <View style={[styles.bill, { backgroundColor: theme.chip }]}>
          <BillLine
            label={t(shopKey(outlet.vertical, 'taxEdit.confirm.sampleTitle'), {
              type: orderTypeName(t, bill.type),
            })}
            now={t('taxEdit.confirm.now')}
            next={t('taxEdit.confirm.next')}
            faint
          />
          {bill.rows.map(({ label, now, next }) => (
            <BillLine key={label} label={label} now={fmtIDR(now)} next={fmtIDR(next)} />
          ))}
          <BillLine label={total.label} now={fmtIDR(total.now)} next={fmtIDR(total.next)} strong />
        </View>
        {[...remarks, ...recorded].map((remark) => (
          <View key={remark} style={styles.remark}>
            <View style={[styles.dot, { backgroundColor: theme.textMuted }]} />
            <SubText style={styles.words}>{remark}</SubText>
          </View>
        ))}
        {problem && <Note tone="danger">{problem}</Note>}
      </View>
    </ButtonSheet>
  );
}

function BillLine(props: { label: string; now: string; next: string; strong?: boolean; faint?: boolean }) {
  const theme = useThemeOnly();
  const look = [
    styles.line,
    props.strong && styles.strong,
    props.faint && [styles.faint, { color: theme.textMuted }],
  ];
  return (
    <View style={styles.row}>
      <Text style={[look, styles.label]}>{props.label}</Text>
      <Text style={[look, styles.amount]}>{props.now}</Text>
      <Text style={[look, styles.amount]}>{props.next}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  button: { flex: 1 },
  content: { gap: 12 },
  bill: { borderRadius: 16, paddingVertical: 12, paddingHorizontal: 16, gap: 4 },
  row: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  line: { fontSize: 14, lineHeight: 22, fontVariant: ['tabular-nums'] },
  label: { flex: 1 },
  amount: { width: 104, textAlign: 'right' },
  strong: { fontSize: 16, lineHeight: 26, fontWeight: '700' },
  faint: { fontSize: 12, lineHeight: 18, fontWeight: '600' },
  remark: { flexDirection: 'row', gap: 10 },
  dot: { width: 5, height: 5, borderRadius: 3, marginTop: 8 },
  words: { flex: 1, fontSize: 14, lineHeight: 20 },
});
