/*
 * Walks through the noncash methods one at a time: cards on one side, the figure and number pad of
 * the selected method on the other. Typed amounts live in the flow, which hands them back as rows;
 * only the selection is kept here. Enter, or the chip for an equal sum, moves on to the next
 * method that needs typing, and Enter on the last one asks to confirm the close. The finish button
 * asks for that at any point, even with methods left unchecked.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { ReconRow } from '@meradin/domain/shift/noncashReconciliation';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { I } from '../../../kit/icons/I';
import { useRevealInScroll } from '../../../kit/keyboard/useRevealInScroll';
import { useIsSeen } from '../../../kit/modal/useIsSeen';
import { AmountPad } from '../../../kit/pad/AmountPad';
import { applyMoneyKey } from '../../../kit/pad/applyMoneyKey';
import type { PadKey } from '../../../kit/pad/padKeys';
import { useIsPadTight } from '../../../kit/pad/padRoom';
import { useRetype } from '../../../kit/pad/useRetype';
import { releaseFocus } from '../../../kit/releaseFocus';
import { MutedText } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { NoteRow } from '../../NoteRow';
import { CloseColumns } from '../CloseColumns';
import type { CloseSize } from '../closeSize';
import { CloseExtras } from '../count/CloseExtras';
import { CountFigures } from '../count/CountFigures';
import type { CloseShiftFlow } from '../useCloseShift';
import { MixedMethods } from './MixedMethods';
import { NoncashCard } from './NoncashCard';
import { whereToLook } from './whereToLook';

interface StepProps {
  /**
   * Its running report must have loaded before this step is drawn.
   */
  flow: CloseShiftFlow;
  size: CloseSize;
  onClose: () => void;
}

/** Compares what the till has recorded with what terminals, banks and wallets say. */
export function NoncashStep({ flow, size, onClose }: StepProps) {
  const t = useT();
  const theme = useThemeOnly();
  // Holds the automatic rows too: they get a card, but can't be selected or typed.
  const { reconRows: rows, labelOf } = flow;
  const { custom_methods } = flow.running.report!;
  // The button before it stood in the same place: whoever pressed that twice hasn't compared anything yet.
  const isSeen = useIsSeen();
  // Order matters: next walks this list from front to back.
  const typable = rows.filter(({ auto }) => !auto);
  // Undefined where all rows are automatic; the paper then shows a note that all is matched
  // instead of a pad.
  const [chosen, choose] = useState(typable[0]?.method);
  // None is left when a correction has moved the only payment to the drawer.
  const row = typable.find(({ method }) => method === chosen) ?? typable[0];
  const reveal = useRevealInScroll(row?.method ?? null, true, 'y');
  // Answers whether there was a method to move to. With two typable rows, the first call selects
  // the second and gives true; the next call finds nothing after it and gives false, which Enter
  // takes as the sign to confirm.
  const next = () => {
    const after = row && typable[typable.indexOf(row) + 1];
    if (!after) return false;
    // Its ring would stay on the one before.
    releaseFocus();
    choose(after.method);
    return true;
  };

  // Finding is keyed by method, so each method starts with fresh retype state instead of
  // inheriting that of the one before. The back button is missing when the cash count was skipped,
  // as there is no count to return to.
  return (
    <CloseColumns
      size={size}
      title={t('closeShift.noncash.title')}
      isNext
      subtitle={t('closeShift.noncash.subtitle')}
      onClose={onClose}
      scrollProps={reveal.scrollProps}
      tray={
        <>
          {rows.map((each) => (
            <View key={each.method} {...reveal.itemProps(each.method)}>
              <NoncashCard
                row={each}
                label={labelOf(each.method)}
                own={custom_methods.filter(({ rail_method }) => rail_method === each.method)}
                isSelected={each === row}
                onSelect={choose}
              />
            </View>
          ))}
          <MixedMethods flow={flow} />
        </>
      }
      trayFoot={flow.isSkipped && <CloseExtras flow={flow} />}
      paper={
        <View style={{ gap: size.isPhone ? 10 : 14 }}>
          {flow.error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={flow.error} alert />}
          {row ? (
            <Finding
              key={row.method}
              flow={flow}
              size={size}
              row={row}
              onSame={next}
              onEnter={() => next() || flow.askToConfirm()}
            />
          ) : (
            <NoteRow tone={theme.tonesGreen} icon={I.Check} text={t('closeShift.noncash.summary.allMatch')} />
          )}
        </View>
      }
      foot={
        <>
          {!flow.isSkipped && <GhostButton onPress={() => flow.go('count')}>{t('common.back')}</GhostButton>}
          <PrimaryCta
            testID="noncash-done"
            label={t('closeShift.finish')}
            iconAfter={I.ArrowR}
            onPress={() => isSeen() && flow.askToConfirm()}
            style={styles.fill}
          />
        </>
      }
    />
  );
}

/** What came in by one method: typed, or simply the same. */
function Finding(props: {
  flow: CloseShiftFlow;
  size: CloseSize;
  row: ReconRow;
  /**
   * Its result is ignored, so the chip on the last method stays there and doesn't open the
   * confirmation.
   */
  onSame: () => void;
  onEnter: () => void;
}) {
  const t = useT();
  const { flow, size, row } = props;
  const isTight = useIsPadTight();
  // Who comes back to a figure types another one.
  const retype = useRetype<string>();
  // Each key is applied to the amount the flow holds, so no separate text is kept. Digits emptied
  // by a key other than 0 give null, which makes the method unchecked again.
  const press = (key: PadKey) => {
    // The sign is taken off before editing and put back afterwards; the key handling sees digits
    // only.
    const before = row.counted === null ? '' : String(Math.abs(row.counted));
    // With −20,000 recorded, typing 20000 gives 0 − 20000 = −20,000 and so matches. Subtracting
    // from 0 also keeps a typed zero a plain 0, where a unary minus would make it −0.
    const digits = applyMoneyKey(before, key, retype.begins(key));
    // The pad has no minus: where more was paid back than came in, so does what is typed.
    const amount = row.recorded < 0 ? 0 - Number(digits) : Number(digits);
    // A typed zero is a finding: nothing came in.
    flow.find(row.method, digits === '' && key !== '0' ? null : amount);
  };
  // Writes back the amount this render holds, null included, together with the retype state, so
  // that figure and typing mode stay in step.
  const restore = () => {
    flow.find(row.method, row.counted);
    retype.restore();
  };
  // The 0 only fills the gap; hasCount tells a missing amount from a typed zero.
  const figures = {
    label: flow.labelOf(row.method),
    counted: row.counted ?? 0,
    hasCount: row.counted !== null,
  };
  // Lights up on any diff of 0, so typing the recorded sum by hand selects it as well.
  const same = (
    <SelectChip
      label={t('closeShift.noncash.sameTpl', { amount: formatNumber(row.recorded) })}
      selected={row.diff === 0}
      onPress={() => {
        // Goes in with its sign, so a negative recorded sum matches too. It must be stored before
        // onSame, which may replace this method with the next.
        flow.find(row.method, row.recorded);
        retype.turnTo(row.method);
        props.onSame();
      }}
      style={(size.isPhone || isTight) && styles.fill}
    />
  );
  // In tight room figure and chip share a row: a room of 300 less the gap of 12 leaves 144 for the
  // figure. That 12 has to follow the gap in styles.help.
  return (
    <>
      {isTight ? (
        // The button names the recorded sum, too.
        <View style={styles.help}>
          <CountFigures
            {...figures}
            size={{ ...size, room: Math.floor((size.room - 12) / 2) }}
            isTyped
            expected={null}
            expectedLabel=""
          />
          {same}
        </View>
      ) : (
        <>
          <CountFigures
            {...figures}
            size={size}
            isTyped
            expected={row.recorded}
            expectedLabel={t('closeShift.noncash.col.recorded')}
          />
          <View style={styles.help}>
            {!size.isPhone && <MutedText style={styles.where}>{t(whereToLook(row.method))}</MutedText>}
            {same}
          </View>
        </>
      )}
      <AmountPad
        onKey={press}
        restore={restore}
        onEnter={props.onEnter}
        keyHeight={size.keyHeight - (size.isPhone ? 6 : 14)}
      />
    </>
  );
}

/**
 * The fill style serves both the finish button and the chip.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  help: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  where: { flex: 1, fontSize: 13.5, lineHeight: 18 },
});
