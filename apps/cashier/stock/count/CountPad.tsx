import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import { padBaseQuantity } from '@meradin/domain/stock/stockUnits';
import { useRef, useState } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { groupThousands } from '../../kit/format/quantity';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { applyFieldKey } from '../../kit/pad/applyFieldKey';
import { PadGrid } from '../../kit/pad/PadGrid';
import type { PadKey } from '../../kit/pad/padKeys';
import { Readout } from '../Readout';
import { Difference } from '../StockReadouts';
import { stockText } from '../stockTexts';
import { enterFigure, saveTyped, type Typing, typeFigure } from './countDesk';
import { type Counted, type CountLine, expectedOf } from './countLines';

const MAX = 9_999_999;
const GAP = 8;
const LONGEST_CODE = 64;
/** The till's bar, the name, the figure and the buttons. */
const BESIDE_KEYS = 344;

/** How many are on the shelf. Saving opens the next size, so the thumb never leaves the keys. */
export function CountPad(props: {
  line: CountLine;
  typing: Typing;
  counted: Counted | undefined;
  onClose: () => void;
  onNext: () => void;
  onScan: (code: string) => void;
  /** Its keys fill the height that is left; else they have this one. */
  keyHeight?: number | undefined;
}) {
  const t = useT();
  const { line, typing, counted, onNext } = props;
  const { row, size } = line;
  const { text, unit } = typing;
  const window = useWindowDimensions();
  const [room, setRoom] = useState(window.height - BESIDE_KEYS);
  const typed = padBaseQuantity(text, unit);
  const expected = expectedOf(line, counted);
  const shown = typed ?? counted?.quantity ?? null;
  const amount = (quantity: number) => stockText(t, quantity, row.unit);

  /** What stood there before each of the last keys. */
  const earlier = useRef<string[]>([]);
  const onKey = (key: string) => {
    earlier.current = [...earlier.current.slice(-LONGEST_CODE), text];
    const mode = unit.decimal ? 'decimal' : 'count';
    typeFigure({ text: applyFieldKey(text, key as PadKey, mode, { max: MAX }) });
  };
  /** Somebody who scans the next box while a figure is open means the box. */
  const onScan = (code: string) => {
    const before = earlier.current.at(-code.length);
    if (before !== undefined) typeFigure({ text: before });
    props.onScan(code);
  };
  const save = (kind: 'set' | 'add') => {
    saveTyped(kind);
    onNext();
  };
  const enter = (quantity: number | null) => {
    enterFigure(size.variantId, quantity);
    onNext();
  };

  const second =
    typed !== null
      ? counted && {
          label: t('count.addTpl', { quantity: amount(roundQuantity(counted.quantity + typed)) }),
          press: () => save('add'),
        }
      : counted
        ? { label: t('count.clear'), press: () => enter(null) }
        : expected !== null && expected >= 0
          ? { label: t('count.sameTpl', { quantity: amount(expected) }), press: () => enter(expected) }
          : undefined;
  const keyHeight = props.keyHeight ?? Math.min(92, Math.max(44, (room - 3 * GAP) / 4));
  const keys = (
    <PadGrid
      onKey={onKey}
      onHoldBack={() => typeFigure({ text: '' })}
      onEnter={() => save('set')}
      onScan={onScan}
      left={unit.decimal ? { k: ',', label: t('pad.comma') } : undefined}
      keyHeight={keyHeight}
      rowGap={GAP}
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
      <View style={styles.content}>
        <View style={styles.row}>
          <Readout
            label={t('count.onShelf')}
            value={
              typed === null && counted
                ? amount(counted.quantity)
                : `${groupThousands(text) || '0'} ${unit.label || t('stock.pieces')}`
            }
            isEmpty={typed === null}
            active
            onPress={() => {}}
          />
          <Difference
            row={row}
            size={{ ...size, quantity: expected ?? 0, neverCounted: expected === null }}
            counted={shown}
          />
        </View>
        {row.units.length > 1 && (
          <ScrollView
            horizontal
            showsHorizontalScrollIndicator={false}
            style={styles.strip}
            contentContainerStyle={styles.chips}
          >
            {row.units.map((each) => (
              <SelectChip
                key={each.label}
                label={each.label || t('stock.pieces')}
                selected={each.label === unit.label}
                onPress={() => typeFigure({ unit: each, text: '' })}
              />
            ))}
          </ScrollView>
        )}
        {props.keyHeight ? (
          keys
        ) : (
          <View
            style={styles.keys}
            onLayout={(event: LayoutChangeEvent) => setRoom(event.nativeEvent.layout.height)}
          >
            {keys}
          </View>
        )}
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
            onPress={() => save('set')}
            style={styles.button}
            testID="count-save"
          />
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  content: { flex: 1, gap: 12, paddingHorizontal: 16, paddingBottom: 12 },
  row: { flexDirection: 'row', gap: 8 },
  strip: { flexGrow: 0, flexShrink: 0 },
  chips: { gap: 8 },
  keys: { flex: 1, minHeight: 0 },
  button: { flex: 1 },
});
