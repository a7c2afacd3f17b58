/*
 * Lists the payment groups as radio tiles in a scroll view, and has the chosen one revealed there.
 * A group becomes a `Tile`, except that the one with the voucher method turns into a
 * `TakenVoucher` while a voucher is applied. The choice stays with the caller: a press hands out
 * the group through `onPick`, and its key comes back as `chosen`. The direction of the list
 * (`isRow`) and the shape of the tiles (`isPhone`) are set independently.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import type { FoundVoucher } from '../api/customers/vouchers';
import { useT } from '../i18n/I18nProvider';
import { IconButton } from '../kit/controls/IconButton';
import { fmtNum } from '../kit/format/money';
import { I, type IconName } from '../kit/icons/I';
import { useRevealInScroll } from '../kit/keyboard/useRevealInScroll';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { PaymentMethodGroup } from './methodGroups';
import type { PaymentMethods } from './usePaymentMethods';

/**
 * Looked up by group key, not by method. Keys without an entry, such as `ewallet` or those of
 * custom groups, get the wallet icon.
 */
const ICONS: Record<string, IconName> = {
  cash: 'Cash',
  qris: 'Qr',
  edc_card: 'Card',
  transfer: 'Send',
  voucher: 'Ticket',
  loyalty: 'Gift',
  bon: 'Receipt',
};

/** Purses whose names fit onto a tile. */
const NAMED = 3;

/** The ways to pay: one below the other beside the pad, or in a row above it on a phone. */
export function MethodTiles(props: {
  groups: readonly PaymentMethodGroup[];
  labelOf: PaymentMethods['labelOf'];
  /**
   * A group key: it marks the tile and is also what the scroll view looks for among the keys given
   * to `itemProps`.
   */
  chosen: string;
  /** What there is to pay with, where it isn't the guest's own purse. */
  holdings: Readonly<Record<string, string | undefined>>;
  onPick: (group: PaymentMethodGroup) => void;
  isPhone: boolean;
  /** Beside each other, not one below the other. */
  isRow: boolean;
  /**
   * Has an effect in a row alone, where it cuts the vertical padding from 10 to 4.
   */
  isTight: boolean;
  disabled: boolean;
  /** The one that pays a part already. */
  voucher?: FoundVoucher | undefined;
  onRemoveVoucher: () => void;
}) {
  const { isPhone, isRow, chosen, voucher } = props;
  // The axis has to agree with `horizontal` below, since places are measured along the direction
  // of scrolling.
  const reveal = useRevealInScroll(chosen, true, isRow ? 'x' : 'y');
  return (
    <ScrollView
      {...reveal.scrollProps}
      horizontal={isRow}
      showsHorizontalScrollIndicator={false}
      showsVerticalScrollIndicator={false}
      style={isRow ? styles.strip : styles.rail}
      contentContainerStyle={isRow ? (props.isTight ? styles.inTightRow : styles.inRow) : styles.inColumn}
    >
      {/* Browsers don't tell that a tile has moved, only that there is a new one. */}
      <View key={props.groups.length} role="radiogroup" style={isRow ? styles.row : styles.column}>
        {props.groups.map((group) => (
          <View key={group.key} {...reveal.itemProps(group.key)}>
            {voucher && group.methods.includes('voucher') ? (
              <TakenVoucher
                voucher={voucher}
                onRemove={props.onRemoveVoucher}
                isPhone={isPhone}
                disabled={props.disabled}
              />
            ) : (
              <Tile
                group={group}
                labelOf={props.labelOf}
                held={props.holdings[group.key]}
                isChosen={group.key === chosen}
                onPress={() => props.onPick(group)}
                isPhone={isPhone}
                disabled={props.disabled || group.needsInternet === true}
              />
            )}
          </View>
        ))}
      </View>
    </ScrollView>
  );
}

function Tile(props: {
  group: PaymentMethodGroup;
  labelOf: PaymentMethods['labelOf'];
  /**
   * Replaces the usual description. On a phone, where tiles have no second line, it is joined to
   * the label instead.
   */
  held: string | undefined;
  isChosen: boolean;
  onPress: () => void;
  isPhone: boolean;
  disabled: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { group, labelOf, held, isChosen, isPhone } = props;
  const Icon = I[ICONS[group.key] ?? 'Wallet'];
  // The list disables the tile by the same test, so a blocked tile can't be pressed and also says
  // why. An undefined `needsInternet` counts as not blocked.
  const isBlocked = group.needsInternet === true;
  // Chosen comes before blocked, here as in the background below, so a tile that is chosen and
  // then blocked keeps its chosen look.
  const ink = isChosen ? theme.onChosen : isBlocked ? theme.textMuted : theme.text;
  // Custom groups share one description; any other key needs its own text under
  // `paysheet.methodDesc`.
  const own = group.custom ? 'paysheet.merchantMethod.desc' : `paysheet.methodDesc.${group.key}`;
  // Wrapped in a function because `labelOf` takes a custom name as its second argument, and `map`
  // would pass the index there.
  const names = group.methods.map((method) => labelOf(method));
  // A purse is told by its name, and of many the first.
  const purses =
    names.length > NAMED ? t(own, { names: names.slice(0, NAMED).join(', ') }) : names.join(', ');
  // Wallets are described by their names: three are simply joined by commas, while of five the
  // first three are put into the description text.
  const usual = group.key === 'ewallet' ? purses : t(own);
  // The need for internet outranks what is held, and that outranks the usual description.
  const about = isBlocked ? t('paysheet.needsInternet') : (held ?? usual);
  // Read out on all devices, and the visible text on a phone. With "50.000" held, a group labelled
  // "Points" reads "Points · 50.000"; the usual description is left out, to keep it short enough
  // for one line.
  const told = isBlocked || held ? `${group.label} · ${about}` : group.label;
  return (
    <Press
      role="radio"
      label={told}
      checked={isChosen}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[
        isPhone ? styles.chip : styles.tile,
        {
          backgroundColor: isChosen ? theme.chosen : isBlocked ? theme.chip : theme.surface,
          boxShadow: isChosen || isBlocked ? undefined : theme.liftShadow,
        },
      ]}
    >
      <Icon size={isPhone ? 18 : 22} color={isChosen ? theme.onChosen : theme.textSub} />
      <View style={!isPhone && styles.words}>
        <Text
          numberOfLines={isPhone ? 1 : 2}
          style={[styles.name, isChosen && styles.chosenName, { color: ink }]}
        >
          {isPhone ? told : group.label}
        </Text>
        {!isPhone && (
          <Text style={[styles.about, isChosen ? { color: ink } : { color: theme.textMuted }]}>{about}</Text>
        )}
      </View>
    </Press>
  );
}

/**
 * Stands in the place of the voucher tile but can't be chosen: it is a plain view whose one
 * control is the remove button. Once the caller clears `voucher`, the list draws the ordinary tile
 * again.
 */
function TakenVoucher(props: {
  voucher: FoundVoucher;
  onRemove: () => void;
  isPhone: boolean;
  disabled: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { voucher, isPhone } = props;
  // The name gives the value alone. The code stands below it on a tile, but on a phone it is found
  // just in the label of the remove button.
  const name = t('voucher.takenTpl', { amount: fmtNum(voucher.value_minor) });
  return (
    <View
      style={[
        isPhone ? styles.chip : styles.tile,
        styles.taken,
        { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
      ]}
    >
      <I.Ticket size={isPhone ? 18 : 22} color={theme.tonesGreen.border} />
      <View style={!isPhone && styles.words}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {!isPhone && (
          <MutedText numberOfLines={2} style={styles.about}>
            {voucher.isUnchecked ? t('voucher.uncheckedTpl', { code: voucher.code }) : voucher.code}
          </MutedText>
        )}
      </View>
      <IconButton
        icon={I.X}
        size={18}
        label={t('voucher.removeTpl', { code: voucher.code })}
        onPress={props.onRemove}
        disabled={props.disabled}
      />
    </View>
  );
}

/**
 * A scroll view grows and shrinks by default, so `strip` turns both off to stay as high as its
 * tiles, while `rail` fills the height it is given. A `chip` can have a fixed height because its
 * text is held to one line; a `tile` has a minimum, as its description may wrap.
 */
const styles = StyleSheet.create({
  rail: { flex: 1 },
  strip: { flexGrow: 0, flexShrink: 0 },
  inRow: { paddingVertical: 10 },
  inTightRow: { paddingVertical: 4 },
  inColumn: { paddingBottom: 12 },
  // Here, and not around it: tiles are revealed by their place in the row.
  row: { flexDirection: 'row', gap: 8, paddingHorizontal: 16 },
  column: { gap: 8 },
  tile: {
    minHeight: 68,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 16,
  },
  chip: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 12,
    paddingRight: 14,
    borderRadius: 14,
  },
  words: { flex: 1 },
  taken: { paddingRight: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  chosenName: { fontWeight: '700' },
  about: { fontSize: 12, lineHeight: 16, fontWeight: '500' },
});
