/*
 * Draws one cart line as a row: a count, measure, clock or face at the head, then name and notes,
 * then the amount. Whether the line is sent, cancelled, time, measured or done by a person decides
 * what the row shows and what a press does. Unsent lines are changed through the stepper or a
 * sheet that editLine picks, while sent ones lead to the cancel sheet. The catalog is read for the
 * price note and to find the right editor.
 */
import { isTimeLine, lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { formatWeighedQty } from '@meradin/domain/money/weighedRate';
import type { KitchenState } from '@meradin/wire/bills/bills';
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { KitchenStatePill } from '../../bills/KitchenStatePill';
import { useCart } from '../../cart/cartStore';
import { lineDetail } from '../../cart/lineDetail';
import { useMinOrderShort } from '../../cart/minOrders';
import { useIsNumbered, usePartNames } from '../../cart/partsOf';
import { linePriceFact } from '../../cart/priceFact';
import { catalogLoad } from '../../catalog/catalogStore';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { Box } from '../../kit/Box';
import { CountStepper } from '../../kit/controls/CountStepper';
import { fixedStyle } from '../../kit/fixedStyle';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { RowPress } from '../../kit/RowPress';
import { cutAfter } from '../../kit/text/cutAfter';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { OnlineHeldNote } from '../../marketplace/OnlineHeldNote';
import type { CartLine } from '../../order/cartLine';
import { formatMeasure } from '../../order/openItem';
import { useTillKind } from '../../order/tillKind';
import { weighedUnitOf } from '../../order/weighedUnitOf';
import { useStore } from '../../platform/createStore';
import { DayTag } from '../../preorder/cart/DayTag';
import { MARKETPLACE_RELEASE } from '../../shell/releaseSwitches';
import { useIsIntake } from '../../titipan/intake/intakeMode';
import { useCancelSheet } from '../cancel/useCancelSheet';
import { LinePromos } from '../discount/LinePromos';
import { editOpenItem } from '../openItem/manualItem';
import { isSoldOut } from '../pay/ranOut';
import { SoldAheadNote } from '../session/SoldAheadNote';
import { openSheet } from '../sheets';
import { LineFlash } from './LineFlash';
import { LineFace, LinePeople } from './LinePeople';
import { useStepDraft } from './useStepDraft';

/** That have room beside count and price on a small phone, also as large as they get. */
const LETTERS = 12;

/**
 * Because of memo, the row renders again only when a prop is a different value or one of its own
 * hooks reports a change. A line must therefore be replaced and not mutated, or the row keeps
 * showing the old one.
 */
export const LineItemRow = memo(function LineItemRow(props: {
  line: CartLine;
  first: boolean;
  /** At the kitchen, where it can only be cancelled. */
  sent?: boolean;
  /** How far the kitchen is with it. */
  state?: KitchenState;
}) {
  const { line, sent } = props;
  const t = useT();
  const theme = useThemeOnly();
  const detail = lineDetail(line, t);
  const parts = usePartNames(line);
  const openCancelSheet = useCancelSheet();
  // Above zero this puts a gold note under the name, though not on sent lines.
  const short = useMinOrderShort(line.id);
  // Whoever sends it to the kitchen now would hear it from the cook.
  const ranOut = useStore(catalogLoad, () => !sent && !line.preorderMark && isSoldOut(line));
  // Forty of something, or lunch for a hundred and fifty.
  const isNumbered = useIsNumbered(line);
  // Typing a count is open only to unsent lines that aren't numbered; otherwise the stepper at the
  // head gets no onType.
  const isTyped = !sent && !isNumbered;
  const step = useStepDraft(line, isNumbered);
  // Serves both the press on a sent row and its stepper. It takes no count, so the number that the
  // stepper passes is ignored and the cancel sheet settles the rest.
  const cancel = () => openCancelSheet(line);
  const { scans, hasPeople } = useTillKind();
  const isIntake = useIsIntake();
  const isGone = line.kitchenState === 'cancelled';
  const isTime = isTimeLine(line);
  // Time is corrected at its unit.
  const isFixed = isGone || isTime;
  /** Whoever does it stands where others count. */
  const namesPeople = hasPeople && line.cls !== undefined;
  // The head of the row is chosen in a fixed order: a face, then the clock, then this text, and
  // the stepper only if none of them applies. A measured line that names a person shows the face,
  // and gets no second stepper either.
  const measured = measuredText(line);
  // False for a line that isn't cancelled, which React Native skips in a style array.
  const gone = isGone && fixedStyle({ color: theme.textMuted, textDecorationLine: 'line-through' as const });
  // Ten nights, or six jackets, are left by one customer and done by one person. A session pays for one.
  const isPieces = line.cls === 'goods' || (isIntake && !line.weighed && !line.paketUse);
  // Such a line has a face where the stepper would be, so its stepper moves to the end of the row.
  // For example, unsent goods with a qty of 2 show the face, the name, a stepper at 2 and then the
  // amount.
  const isCounted = namesPeople && !sent && !isGone && isPieces && !measured;
  // What the line costs after its own discount: a gross of 50.000 with 5.000 off gives 45.000. The
  // amount and the hint of the row both use it, so they can't differ.
  const sum = lineGross(line) - lineDiscountGross(line);
  // Placed once, either inside the pressable part or after the second stepper, depending on
  // isCounted.
  const amount = <Text style={[styles.amount, gone]}>{fmtNum(sum)}</Text>;
  return (
    <Box style={[styles.row, !props.first && fixedStyle({ borderTopWidth: 1, borderColor: theme.rowRule })]}>
      <LineFlash lineId={line.id} />
      {namesPeople ? (
        <LineFace line={line} />
      ) : isTime ? (
        <Box style={styles.time}>
          <I.Clock size={18} color={theme.textMuted} />
        </Box>
      ) : measured ? (
        <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.weight, gone]}>
          {measured}
        </Text>
      ) : (
        <CountStepper
          count={line.qty}
          hint={line.name}
          onlyLess={sent}
          onChange={isGone ? undefined : sent ? cancel : step}
          onType={isTyped ? () => openSheet({ kind: 'qty', lineId: line.id }) : undefined}
        />
      )}
      <Box style={styles.what}>
        <RowPress
          label={
            isFixed ? undefined : t(sent ? 'cancelLine.openTpl' : 'lineEditor.editTpl', { name: line.name })
          }
          hint={isFixed ? undefined : fmtIDR(sum)}
          disabled={isFixed}
          onPress={sent ? cancel : () => editLine(line)}
          style={styles.editable}
        >
          <Box style={styles.texts}>
            <Text numberOfLines={cutAfter(2, line.name, LETTERS)} style={[styles.name, gone]}>
              {line.name}
            </Text>
            {namesPeople && <LinePeople line={line} />}
            {parts !== '' && (
              <Text style={[styles.detail, fixedStyle({ color: theme.textSub })]}>{parts}</Text>
            )}
            {detail !== '' && (
              <Text numberOfLines={2} style={[styles.detail, fixedStyle({ color: theme.textMuted })]}>
                {detail}
              </Text>
            )}
            {ranOut && (
              <Text style={[styles.detail, styles.mark, fixedStyle({ color: theme.tonesRose.fg })]}>
                {t('till.soldOut')}
              </Text>
            )}
            {line.allergy && !isGone && (
              <Text style={[styles.detail, styles.mark, fixedStyle({ color: theme.tonesRose.fg })]}>
                {t('lineEditor.allergy')}
              </Text>
            )}
            {!sent && <SoldAheadNote line={line} />}
            <LinePromos lineId={line.id} />
            {scans && isTyped && <PriceNote line={line} />}
            {MARKETPLACE_RELEASE.till && !sent && <OnlineHeldNote itemId={line.itemId} />}
            {short > 0 && !sent && (
              <Text style={[styles.detail, fixedStyle({ color: theme.tonesGold.fg })]}>
                {t('minOrder.shortTpl', { n: short })}
              </Text>
            )}
          </Box>
          {props.state && <KitchenStatePill state={props.state} />}
          {!isCounted && amount}
        </RowPress>
        {line.preorderMark && (
          <DayTag
            mark={line.preorderMark}
            {...(!sent && { onPress: () => openSheet({ kind: 'day', lineId: line.id }) })}
          />
        )}
      </Box>
      {isCounted && (
        <>
          <CountStepper
            count={line.qty}
            hint={line.name}
            onChange={step}
            onType={() => openSheet({ kind: 'qty', lineId: line.id })}
          />
          {amount}
        </>
      )}
    </Box>
  );
});

/** Customers ask why forty cost less each. */
function PriceNote({ line }: { line: CartLine }) {
  const t = useT();
  const orderType = useCart((cart) => cart.orderType);
  // The fact is looked up for the cart's order type with the platform left null, so an order from
  // a platform isn't told apart here.
  const fact = linePriceFact(line, getCatalog().knownItemsById.get(line.itemId ?? ''), {
    orderType,
    platform: null,
  });
  // Without a fact about the price there is nothing to explain.
  if (!fact) return null;
  // The price is that of one unit and not of the line. A tier also names its minimum: with a min
  // of 12, the text gets n as 12.
  const price = fmtNum(line.price);
  return (
    <MutedText style={styles.detail}>
      {fact.kind === 'tier' ? t('shop.tierTpl', { price, n: fact.min }) : t('shop.wholesaleTpl', { price })}
    </MutedText>
  );
}

/** How much of it there is, where it isn't counted. */
function measuredText({ qty, qtyUnitLabel, openUnit, openAmount = 0 }: CartLine): string | undefined {
  // The unit label of the line comes first, and the open unit is looked at only without one. With
  // neither the result is undefined, which the row takes to mean that the line is counted.
  if (qtyUnitLabel) return formatWeighedQty(qty, qtyUnitLabel);
  // An open item keeps its measure apart from qty, like the 500 g of coffee in the open item test.
  return openUnit && formatMeasure(openUnit, openAmount);
}

/** What was weighed is weighed again, and what was typed is typed again. */
function editLine(line: CartLine): void {
  const { id: lineId, itemId = '', qtyUnitLabel, name } = line;
  // Open items return to the form they were typed in, before any catalog lookup. A rental fine is
  // excepted and goes on to the sheets below.
  if (line.isOpenItem && !line.rentalFine) {
    editOpenItem(line);
    return;
  }
  const item = getCatalog().knownItemsById.get(itemId);
  // The line's unit must still be the one the catalog item is weighed in, or the weight sheet
  // isn't used. The check for undefined matters because two missing units would otherwise compare
  // as equal.
  const isWeighed = qtyUnitLabel !== undefined && qtyUnitLabel === weighedUnitOf(item);
  // Tested before isWeighed is used, so a line to which both apply opens the kg sheet.
  if (item && line.weighed) {
    openSheet({ kind: 'kg', item, name, lineId });
    return;
  }
  // The general line sheet needs only the id, so it also serves lines whose item the catalog
  // doesn't know.
  openSheet(item && isWeighed ? { kind: 'weight', item, name, lineId } : { kind: 'line', lineId });
}

/**
 * The zIndex of 0 on the row gives it a stacking context of its own. LineFlash lies at -1 inside
 * it, behind the text but still within the row; without it the flash could slip behind the
 * backgrounds further out. The clock is as wide as the measured text, 108, so that names line up
 * from row to row.
 */
const styles = StyleSheet.create({
  time: { width: 108, alignItems: 'center' },
  row: {
    position: 'relative',
    zIndex: 0,
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  // As wide as the stepper of the other lines.
  weight: { width: 108, fontSize: 16, lineHeight: 20, fontWeight: '700', textAlign: 'center' },
  what: { flex: 1, minWidth: 0, alignSelf: 'stretch' },
  editable: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 3,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  detail: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' },
  mark: { fontWeight: '700' },
  amount: { fontSize: 15, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
