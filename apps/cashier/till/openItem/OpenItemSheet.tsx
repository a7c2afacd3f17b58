/*
 * Lays out the sheet in which an open item is typed, for a new line as well as for a draft being
 * changed. What is entered lives in the store behind useManualItemState: the fields here send
 * partial changes or pad keys there and draw what comes back. Nothing reaches the cart until
 * confirm, and closing the sheet in another way leaves the cart alone. The parts are built once as
 * elements and then placed in one column or two, depending on the window's width.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { perKgOn, preorderOn } from '@meradin/domain/outlet/serviceFeatures';
import { Children, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { useCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { ChipRow } from '../../kit/controls/ChipRow';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadGrid } from '../../kit/pad/PadGrid';
import { PadTarget } from '../../kit/pad/PadTarget';
import type { PadKey } from '../../kit/pad/padKeys';
import { useIsPadTight } from '../../kit/pad/padRoom';
import { Segmented } from '../../kit/settings/Segmented';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import {
  isOpenItemComplete,
  OPEN_AMOUNT_CAP,
  OPEN_NAME_MAX,
  OPEN_PRICE_CAP,
  openItemTotal,
  unitsForVertical,
} from '../../order/openItem';
import { AheadChoice } from '../../preorder/cart/AheadChoice';
import { useRemoveWithUndo } from '../order/useRemoveWithUndo';
import { closeSheet } from '../sheets';
import { ChargeSwitches } from './ChargeSwitches';
import { useManualItemState } from './manualItem';

/**
 * At 759 the sheet is 420 wide with one column and keys of 48; at 760 it asks for 840, two halves
 * and keys of 56.
 */
const BESIDE_FROM = 760;
/** Commissions differ. */
const CLASSES = ['service', 'goods'] as const;

/** Name and price of something that isn't on the menu. */
export function OpenItemSheet() {
  const t = useT();
  const toast = useToast();
  const removeWithUndo = useRemoveWithUndo();
  const window = useWindowDimensions();
  const outlet = useTillOutlet();
  const vertical = outlet?.vertical;
  const state = useManualItemState();
  // Undefined for a new item, and also once the edited line has left the cart. The remove button
  // follows this, while the main button's label follows state.lineId.
  const line = useCart((cart) => cart.order.find(({ id }) => id === state.lineId));
  const { item, change } = state;
  const isReady = isOpenItemComplete(item);
  // The button asks for a name only once there is a total; before that it keeps its usual label. A
  // name of nothing but spaces counts as none.
  const lacksName = openItemTotal(item) > 0 && item.name.trim() === '';
  // Off the menu is most of what a shop orders for somebody.
  const takesAhead = preorderOn(outlet) || state.mark !== undefined;
  const isBeside = window.width >= BESIDE_FROM;

  // The pad's enter key calls this too, and the button's disabled state doesn't hold that back,
  // hence the check of its own. state.confirm returns false when changing a draft left the cart as
  // it was; the sheet closes either way, with a toast to tell.
  const confirm = () => {
    if (!isReady) return;
    if (!state.confirm()) toast.show(t('toast.confirmedNotEditable'), { tone: 'warn' });
    closeSheet();
  };
  const remove = () => {
    if (line) removeWithUndo(line);
    closeSheet();
  };

  // With a single unit there is no switch, and the item keeps the unit it has.
  const units = unitsForVertical(vertical, perKgOn(outlet));
  // The class switch shows only for an item that already has a cls, so it can change a class but
  // never introduce one. The keyboard comes up by itself only where the name is still empty.
  const what = (
    <Parts>
      <TextField
        purpose="itemName"
        size="lg"
        value={item.name}
        onChangeText={(name) => change({ name })}
        maxLength={OPEN_NAME_MAX}
        placeholder={t(shopKey(vertical, 'openItem.namePlaceholder'))}
        accessibilityLabel={t('openItem.name')}
        autoFocus={item.name === ''}
      />
      {item.cls && (
        <Segmented
          full
          options={CLASSES.map((id) => ({ id, label: t(`service.${id}`) }))}
          value={item.cls}
          onChange={(cls) => change({ cls })}
        />
      )}
      {units.length > 1 && (
        <Segmented
          full
          options={units.map((id) => ({ id, label: t(`openItem.unit.${id}`) }))}
          value={item.unit}
          onChange={state.chooseUnit}
        />
      )}
    </Parts>
  );
  // A mark already on the line keeps AheadChoice in view even where the outlet has preorders off,
  // so that it can still be changed. Choosing a category may also move the item's cls, through
  // chooseCategory.
  const more = (
    <View style={styles.part}>
      <Categories chosen={item.categoryId} onChange={state.chooseCategory} />
      <ChargeSwitches item={item} onChange={change} />
      {takesAhead && <AheadChoice mark={state.mark} onChange={state.chooseMark} />}
    </View>
  );
  // In one column the pad stands between the name and the rest, close to what it fills in; with
  // two columns it has the right half to itself.
  return (
    <ButtonSheet
      title={t(shopKey(vertical, 'openItem.title'))}
      width={isBeside ? 840 : 420}
      onClose={closeSheet}
      beside={
        line && (
          <GhostButton tone="danger" icon={I.Trash} onPress={remove}>
            {t('lineEditor.remove')}
          </GhostButton>
        )
      }
      label={t(lacksName ? 'openItem.nameFirst' : state.lineId ? 'common.save' : 'customization.add')}
      amount={isReady ? openItemTotal(item) : undefined}
      disabled={!isReady}
      onPress={confirm}
    >
      <View style={[styles.body, isBeside && styles.beside]}>
        {isBeside ? (
          <View style={styles.half}>
            {what}
            {more}
          </View>
        ) : (
          what
        )}
        <View style={isBeside && styles.half}>
          <PricePad {...state} keyHeight={isBeside ? 56 : 48} onEnter={confirm} />
        </View>
        {!isBeside && more}
      </View>
    </ButtonSheet>
  );
}

/** Side by side where the keys below need the room. */
function Parts({ children }: { children: ReactNode }) {
  // Children.map also visits the false left by a switch that isn't shown, so `child &&` is what
  // prevents an empty cell. Positions stay fixed for the same reason: the name is at 0 with a
  // basis of 100, and the switches come after it with 170.
  const isTight = useIsPadTight();
  return (
    <View style={[styles.part, isTight && styles.lowPart]}>
      {Children.map(
        children,
        (child, at) =>
          child && <View style={isTight && [styles.lowCell, at > 0 && styles.lowWords]}>{child}</View>,
      )}
    </View>
  );
}

/**
 * Takes the whole entry state and its actions as props. restore is handed the props of the render
 * that made the closure, so the figure of the selected field goes back to what it was then.
 */
function PricePad(props: ReturnType<typeof useManualItemState> & { keyHeight: number; onEnter: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { item, field } = props;
  // Pieces are counted with the stepper, from 1 up, and have no amount to select. chooseUnit puts
  // the field back to price, so the pad isn't left typing into a target that has gone.
  const isPieces = item.unit === 'pcs';
  // Must follow the same choice by field as pressKey, or the note would name another limit than
  // the one that stopped the key.
  const cap = field === 'price' ? formatIDR(OPEN_PRICE_CAP) : fmtNum(OPEN_AMOUNT_CAP);
  return (
    <View style={styles.pad}>
      <View style={styles.figures}>
        <PadTarget
          label={t(`openItem.price.${item.unit}`)}
          value={formatIDR(item.price)}
          selected={field === 'price'}
          onPress={() => props.chooseField('price')}
        />
        {isPieces ? (
          <CountStepper tall count={item.qty} min={1} onChange={(qty) => props.change({ qty })} />
        ) : (
          <PadTarget
            label={t(`openItem.amount.${item.unit}`)}
            value={`${fmtNum(item.amount)} ${item.unit}`}
            selected={field === 'amount'}
            onPress={() => props.chooseField('amount')}
          />
        )}
      </View>
      {props.isCapped && (
        <Text aria-live="polite" style={[styles.note, { color: theme.tonesGold.fg }]}>
          {t('openItem.capTpl', { cap })}
        </Text>
      )}
      <PadGrid
        onKey={(key) => props.pressKey(key as PadKey)}
        onEnter={props.onEnter}
        restore={() => props.restore(props)}
        onHoldBack={() => props.pressKey('clear')}
        left={{ k: '000' }}
        keyHeight={props.keyHeight}
      />
    </View>
  );
}

/** Tells the kitchen whose it is, and the reports what it counts to. */
function Categories(props: { chosen?: string; onChange: (id: string | undefined) => void }) {
  // Tapping the chosen chip again reports undefined, which takes the category off.
  const { categoryOptions } = useCatalog();
  if (categoryOptions.length === 0) return null;
  return (
    <ChipRow>
      {categoryOptions.map(({ id, label }) => (
        <SelectChip
          key={id}
          label={label}
          selected={id === props.chosen}
          onPress={() => props.onChange(id === props.chosen ? undefined : id)}
        />
      ))}
    </ChipRow>
  );
}

const styles = StyleSheet.create({
  body: { gap: 14, paddingVertical: 4 },
  beside: { flexDirection: 'row', gap: 28 },
  half: { flex: 1, minWidth: 0, gap: 14 },
  part: { gap: 12 },
  lowPart: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  lowCell: { flexGrow: 1, flexBasis: 100 },
  lowWords: { flexBasis: 170 },
  pad: { gap: 10 },
  figures: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  note: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
