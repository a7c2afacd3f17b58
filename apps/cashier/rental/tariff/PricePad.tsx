/*
 * Offers one price entry in two forms, docked beside a table or as a sheet, both driven by the
 * same props. The caller owns the price: each change of the text is turned into a number and
 * reported through onType, and the caller answers with a refusal or null. A refusal holds back
 * finishing and moving to the next figure, but not closing the pad or giving the price back to its
 * rule. Nothing is confirmed at the end, since onDone carries no value.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { AmountPad } from '../../kit/pad/AmountPad';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padMoney } from '../../kit/pad/padValue';
import { usePadEntry } from '../../kit/pad/usePadEntry';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

export interface PricePadProps {
  /** Another one starts the entry anew. */
  fieldKey: string;
  title: string;
  sub: string;
  /**
   * Fills the pad as its initial text, and the first key typed replaces it instead of adding a
   * digit.
   */
  value: number;
  /** Why the typed value can't be. */
  refusal: string | null;
  /** A price to compare with. */
  hint?: string;
  /** Gives the price back to its rule. */
  automatic?: { label: string; onPress: () => void };
  /**
   * Called while typing, also with values that are then refused, so the caller has to cope with
   * half-typed amounts.
   */
  onType: (value: number) => void;
  /**
   * Also called by the close button, even while a refusal stands. It means that the pad is
   * leaving, not that the value is good.
   */
  onDone: () => void;
  /** The next figure of the column. */
  next?: { label: string; onPress: () => void };
}

/** The pad beside the table that it fills in. */
export function DockedPricePad(props: PricePadProps) {
  const t = useT();
  const theme = useThemeOnly();
  // The hook holds the typed text, and fieldKey tells it when another figure is being edited. The
  // readout is drawn from this text and not from props.value, so it shows what was typed even if
  // the caller keeps another price.
  const { text, fresh, onKey, restore } = usePadEntry({
    mode: 'money',
    initial: `${props.value}`,
    replaceOnType: true,
    fieldKey: props.fieldKey,
    onTextChange: (now) => props.onType(padMoney(now)),
  });
  // Enter and the bottom button share this step: on to the next figure while there is one,
  // otherwise done. Both are blocked by a refusal.
  const go = props.next?.onPress ?? props.onDone;
  return (
    <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
      <View style={styles.head}>
        <View style={styles.titles}>
          <Text role="heading" style={styles.title}>
            {props.title}
          </Text>
          <MutedText style={styles.sub}>{props.sub}</MutedText>
        </View>
        <IconButton icon={I.X} label={t('common.close')} onPress={props.onDone} style={styles.close} />
      </View>
      <View style={[styles.readout, { borderColor: theme.chipBorder }]}>
        <MutedText style={styles.currency}>Rp</MutedText>
        <Text style={[styles.figure, fresh && { backgroundColor: theme.chip }]}>
          {fmtNum(padMoney(text))}
        </Text>
      </View>
      {props.refusal ? (
        <Text style={[styles.line, { color: theme.tonesRose.fg }]}>{props.refusal}</Text>
      ) : (
        props.hint && <MutedText style={styles.line}>{props.hint}</MutedText>
      )}
      <AmountPad onKey={onKey} restore={restore} onEnter={() => !props.refusal && go()} keyHeight={50} />
      {props.automatic && (
        <GhostButton onPress={props.automatic.onPress}>{props.automatic.label}</GhostButton>
      )}
      <GhostButton disabled={props.refusal !== null} onPress={go}>
        {props.next ? t('rental.pad.next', { field: props.next.label }) : t('common.done')}
      </GhostButton>
    </View>
  );
}

/** The same as a sheet, where there is no room beside the table. */
export function PricePadSheet(props: PricePadProps) {
  const t = useT();
  const { next, automatic, refusal } = props;
  // The sheet has room for one second button, so automatic wins over next, whereas the docked pad
  // can show both. The press is guarded further down: automatic works even with a refusal, because
  // it discards the typed price, while next waits until the value is accepted.
  const second =
    automatic ?? (next && { label: t('rental.pad.next', { field: next.label }), onPress: next.onPress });
  return (
    <PadEntrySheet
      open
      fieldKey={props.fieldKey}
      title={props.title}
      subtitle={props.sub}
      initial={`${props.value}`}
      replaceOnType
      zeroOk
      liveLine={() => refusal ?? props.hint}
      onTextChange={(text) => props.onType(padMoney(text))}
      primaryLabel={t('common.done')}
      secondary={second && { ...second, onPress: () => (automatic || !refusal) && second.onPress() }}
      onSubmit={() => !refusal && props.onDone()}
      onClose={props.onDone}
    />
  );
}

/**
 * Tabular digits are equally wide, which keeps the figure from shifting as it is typed. The
 * negative margins of the close button draw it towards the card's corner, into the padding.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 18, padding: 16, gap: 10 },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  titles: { flex: 1, gap: 2 },
  title: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 18 },
  close: { marginTop: -10, marginRight: -10 },
  readout: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  currency: { fontSize: 16, fontWeight: '600' },
  figure: { fontSize: 28, lineHeight: 36, fontWeight: '700', fontVariant: ['tabular-nums'], borderRadius: 6 },
  line: { fontSize: 13, lineHeight: 18 },
});
