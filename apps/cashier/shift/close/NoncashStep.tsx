/*
 * Takes a count for each payment method that needs one and sets it against the recorded amount.
 * The counts live in the flow: a key press or the same-amount chip calls find, and the rows come
 * back with the new count. Only the chosen method is local. Enter walks through the typable
 * methods and asks for confirmation after the last, while the main button asks at once. If the
 * cash count was skipped, there is no step to go back to and the extras sit under the cards.
 */
import { findCancelOut, formatNumber, type ReconRow, reconRow } from '@meradin/domain';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { I } from '../../kit/icons/I';
import { useRevealInScroll } from '../../kit/keyboard/useRevealInScroll';
import { AmountPad } from '../../kit/pad/AmountPad';
import { applyMoneyKey } from '../../kit/pad/applyMoneyKey';
import type { PadKey } from '../../kit/pad/padKeys';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NoteRow } from '../NoteRow';
import { CloseColumns } from './CloseColumns';
import { CloseExtras } from './CloseExtras';
import { CountFigures } from './CountFigures';
import type { CloseSize } from './closeSize';
import { NoncashCard } from './NoncashCard';
import type { CloseShiftFlow } from './useCloseShift';
import { whereToLook } from './whereToLook';

/** Compares what the till has recorded with what terminals, banks and wallets say. */
export function NoncashStep({
  flow,
  size,
  onClose,
}: {
  flow: CloseShiftFlow;
  size: CloseSize;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { reconRows: rows, labelOf, find } = flow;
  // Rows marked auto stay in the tray but take no typed figure, so neither the pad nor the walk to
  // the next method lands on them.
  const typable = rows.filter(({ auto }) => !auto);
  const [chosen, choose] = useState(typable[0]?.method);
  // A chosen method that isn't among the typable rows falls back to the first one. At least one
  // typable row has to exist, because row.method is read without a check right below.
  const row = typable.find(({ method }) => method === chosen) ?? typable[0]!;
  const reveal = useRevealInScroll(row.method, true, 'y');
  const next = () => {
    // The row comes from typable itself, so indexOf finds it. With three methods and the third
    // chosen, index 3 holds nothing and the confirmation is asked for.
    const after = typable[typable.indexOf(row) + 1];
    if (after) choose(after.method);
    else flow.askToConfirm();
  };
  const press = (key: PadKey) => {
    // A missing count starts as empty text, not as a 0 in front of the first digit. If a key
    // leaves the text empty, null is stored, which keeps "not counted" apart from "counted
    // nothing". The zero key stores a number even then, since Number('') is 0.
    const digits = applyMoneyKey(row.counted === null ? '' : String(row.counted), key);
    // A typed zero is a finding: nothing came in.
    find(row.method, digits === '' && key !== '0' ? null : Number(digits));
  };

  return (
    <CloseColumns
      size={size}
      title={t('closeShift.noncash.title')}
      subtitle={t('closeShift.noncash.subtitle')}
      onClose={onClose}
      scrollProps={reveal.scrollProps}
      tray={rows.map((each) => (
        <View key={each.method} {...reveal.itemProps(each.method)}>
          <NoncashCard row={each} label={labelOf(each.method)} isSelected={each === row} onSelect={choose} />
        </View>
      ))}
      trayFoot={flow.isSkipped && <CloseExtras flow={flow} />}
      paper={
        <View style={{ gap: size.isPhone ? 10 : 14 }}>
          <CountFigures
            size={size}
            label={labelOf(row.method)}
            counted={row.counted ?? 0}
            hasCount={row.counted !== null}
            isTyped
            expected={row.recorded}
            expectedLabel={t('closeShift.noncash.col.recorded')}
          />
          <View style={styles.help}>
            {!size.isPhone && (
              <Text style={[styles.where, { color: theme.textMuted }]}>{t(whereToLook(row.method))}</Text>
            )}
            <SelectChip
              label={t('closeShift.noncash.sameTpl', { amount: formatNumber(row.recorded) })}
              selected={row.diff === 0}
              onPress={() => {
                // The recorded amount becomes the count, which is how the chip gets selected.
                // Unlike Enter, it stays where it is on the last method and doesn't ask for
                // confirmation.
                find(row.method, row.recorded);
                const after = typable[typable.indexOf(row) + 1];
                if (after) choose(after.method);
              }}
              style={size.isPhone && styles.fill}
            />
          </View>
          <Mixed flow={flow} rows={rows} />
          {flow.error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={flow.error} alert />}
          <AmountPad onKey={press} onEnter={next} keyHeight={size.keyHeight - (size.isPhone ? 6 : 14)} />
        </View>
      }
      foot={
        <>
          {!flow.isSkipped && <GhostButton onPress={() => flow.go('count')}>{t('common.back')}</GhostButton>}
          <PrimaryCta
            testID="noncash-done"
            label={t('closeShift.finish')}
            iconAfter={I.ArrowR}
            onPress={flow.askToConfirm}
            style={styles.fill}
          />
        </>
      }
    />
  );
}

/** Two differences that cancel each other out are most likely one payment under the wrong method. */
function Mixed({ flow, rows }: { flow: CloseShiftFlow; rows: readonly ReconRow[] }) {
  const t = useT();
  const theme = useThemeOnly();
  // Cash joins in as one more row, because a payment may have been booked as cash by mistake. Say
  // the drawer holds 550,000 against 500,000 expected and a wallet is 50,000 short: those two
  // cancel out. After a skipped count there is no cash figure to compare, and the report isn't
  // read at all.
  const cash = flow.isSkipped
    ? []
    : [
        reconRow({
          method: 'cash',
          recorded: flow.running.report!.expected_cash,
          counted: flow.countedCash,
          auto: false,
        }),
      ];
  const pair = findCancelOut([...cash, ...rows]);
  if (!pair) return null;
  // Just a hint: it names both methods and the shared amount but changes no count, so the cashier
  // has to correct the figures.
  const text = t('closeShift.noncash.hint.bodyTpl', {
    over: flow.labelOf(pair.over.method),
    under: flow.labelOf(pair.under.method),
    amount: formatNumber(pair.amount),
  });
  return <NoteRow tone={theme.tonesGold} icon={I.Swap} text={text} />;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  help: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  where: { flex: 1, fontSize: 13.5, lineHeight: 18 },
});
