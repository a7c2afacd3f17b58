import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { PadPane } from '../../kit/pad/PadPane';
import type { Retype } from '../../kit/pad/useRetype';
import { type BothField, BothFields, KeepChips } from '../dualUnit/BothFields';
import { asBooked } from '../dualUnit/bothTyped';
import { FigureKeys } from '../FigureKeys';
import { holdsPart } from '../holdsPart';
import { Readout } from '../Readout';
import { Difference, PutAsideNote } from '../StockReadouts';
import { typedText } from '../stockTexts';
import { UnitChips } from '../UnitChips';
import { enterFigure, foundOf, saveTyped, scannedOf, type Typing, typeFigure } from './countDesk';
import { type Counted, type CountLine, countedBefore, expectedOf, type Figure, plus } from './countLines';
import { countText } from './countTexts';
import { useStockCountBlind } from './useStockCountBlind';

/** How many are on the shelf. Saving opens the next size, so the thumb never leaves the keys. */
export function CountPad(props: {
  line: CountLine;
  typing: Typing;
  retype: Retype<BothField>;
  counted: Counted | undefined;
  onClose: () => void;
  onNext: () => void;
  onScan: (code: string) => void;
}) {
  const t = useT();
  const isBlind = useStockCountBlind();
  const { line, typing, retype, counted, onNext } = props;
  const { row, size } = line;
  const { text, unit, both } = typing;
  const field = retype.field ?? 'pieces';
  const found = foundOf(typing);
  const typed: Figure | null = found === 'weigh' ? null : found;
  const expected = expectedOf(line, counted);
  const shown = typed?.quantity ?? counted?.quantity ?? null;
  const amount = (figure: Figure) => countText(t, line, figure);

  const typesPieces = both !== undefined && field === 'pieces';
  // What was typed with a comma keeps it, whatever has been sold since.
  const isDecimal = !typesPieces && (unit.decimal || text.includes(',') || holdsPart(row, size, unit));
  const save = (kind: 'set' | 'add') => {
    saveTyped(kind);
    onNext();
  };
  const enter = (figure: Figure | null) => {
    typeFigure({ text: '' });
    enterFigure(size.variantId, figure?.quantity ?? null, 'set', figure ? asBooked(figure) : undefined);
    onNext();
  };

  const before = countedBefore(typing, counted);
  const sum = before && typed && plus(before, typed);
  const second =
    typed !== null
      ? sum && {
          label: t('count.addTpl', { quantity: amount(sum) }),
          // Of an empty shelf, not even the scan was there.
          press: () => (typed.quantity < scannedOf(typing) ? enter(sum) : save('add')),
        }
      : counted
        ? { label: t('count.clear'), press: () => enter(null) }
        : !isBlind && expected !== null && expected.quantity >= 0
          ? { label: t('count.sameTpl', { quantity: amount(expected) }), press: () => enter(expected) }
          : undefined;
  const keys = (
    <FigureKeys
      mode={isDecimal ? 'decimal' : 'count'}
      text={typesPieces ? both.pieces : text}
      // Until somebody chooses one of the two, nothing stands there but what was just typed.
      typing={retype.field === null ? undefined : retype}
      onType={(next) => typeFigure(typesPieces ? { both: { ...both, pieces: next } } : { text: next })}
      onEnter={() => save('set')}
      onScan={props.onScan}
      keyHeight={92}
    />
  );
  return (
    <>
      <SheetHeader
        title={line.name}
        subtitle={counted?.by ? t('count.byTpl', { who: counted.by }) : undefined}
        onClose={props.onClose}
        margin={16}
      />
      <PadPane
        keys={keys}
        foot={
          <View style={styles.row}>
            {second && (
              <GhostButton onPress={second.press} style={styles.button}>
                {second.label}
              </GhostButton>
            )}
            <PrimaryCta
              label={
                typed === null
                  ? t('count.skip')
                  : counted
                    ? t('count.replaceTpl', { quantity: amount(typed) })
                    : t('count.saveNext')
              }
              disabled={found === 'weigh'}
              onPress={() => save('set')}
              style={styles.button}
              testID="count-save"
            />
          </View>
        }
      >
        {both ? (
          <BothFields
            text={text}
            unit={unit}
            both={both}
            field={field}
            isBlind={isBlind}
            known={counted}
            label={t('count.onShelf')}
            onField={retype.turnTo}
          />
        ) : (
          <View style={styles.row}>
            <Readout
              label={t('count.onShelf')}
              value={typed === null && counted ? amount(counted) : typedText(t, { text, unit })}
              isEmpty={typed === null}
              active
              onPress={() => {}}
            />
            {!isBlind && <Difference row={row} expected={expected?.quantity ?? null} counted={shown} />}
          </View>
        )}
        <PutAsideNote row={row} size={size} counted={shown} />
        {(row.units.length > 1 || both) && (
          <ChipRow style={both && styles.reserved}>
            {both && (
              <KeepChips
                text={text}
                unit={unit}
                both={both}
                isBlind={isBlind}
                onKeep={(keepsWeight) => typeFigure({ both: { ...both, keepsWeight } })}
              />
            )}
            {!typesPieces && (
              <UnitChips
                units={row.units}
                unit={unit}
                onChoose={(chosen) => typeFigure({ unit: chosen, text: '' })}
              />
            )}
          </ChipRow>
        )}
      </PadPane>
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  // Chips that come with the first key must not move the others.
  reserved: { minHeight: 44 },
  button: { flex: 1 },
});
