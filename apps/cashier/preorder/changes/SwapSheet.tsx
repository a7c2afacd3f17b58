/*
 * Changes the size or the count of the first line of a preorder. Only the picked size and the
 * wanted count are state; the new line, its price and the order total are derived from them on
 * each render. Saving takes the old line out and puts a new one in with a single edit, then
 * refreshes the board. The approval guard is asked only when the line price changes.
 */
import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import { changedPrice } from '@meradin/domain/preorder/changedPrice';
import { goodsTotals, sameShare } from '@meradin/domain/titipan/goodsTotals';
import type { ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { preorderBoard } from '../../api/preorder/board';
import { getStockMap } from '../../api/stock/stockMap';
import { postTitipanEdit } from '../../api/titipan/titipan';
import { useCatalog } from '../../catalog/useCatalog';
import { selectableVariants, variantLabel } from '../../catalog/variantLabel';
import { CountStepper } from '../../kit/controls/CountStepper';
import { fmtChange, fmtIDR } from '../../kit/format/money';
import { fmtQty, fmtStock } from '../../kit/format/quantity';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Press } from '../../kit/Press';
import { Rupiah } from '../../kit/text/Rupiah';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import { lineSummary, nameOfLine, saidNumber, type Words } from '../../titipan/board/goodsWords';
import { SumRow } from '../../titipan/changes/SumRow';
import { useOrderChange } from '../../titipan/changes/useOrderChange';
import type { Preorder } from '../board/preorder';

/** The server takes no more of one thing. */
const MOST = 99_999;

/** Of what is weighed, people order half a kilo more. */
const GRAMS = 3;

/** The sizes that an order can be changed to; none for what no catalog has. */
export function useSwapSizes({ lines: [goods] }: Pick<Preorder, 'lines'>): readonly ItemVariant[] {
  const { knownItemsById } = useCatalog();
  // An order without lines or an item that the catalog does not know gives an empty list.
  return selectableVariants(knownItemsById.get(goods?.item_id ?? '')?.variants ?? []);
}

/** The customer wants another size, or more of it. One that costs as much is nobody's decision but theirs. */
export function SwapSheet(props: { preorder: Preorder; words: Words; onClose: () => void }) {
  const { preorder, words, onClose } = props;
  const { t, locale } = words;
  const theme = useThemeOnly();
  const toast = useToast();
  const { isBusy, send } = useOrderChange(preorder);
  const { knownItemsById } = useCatalog();
  const sizes = useSwapSizes(preorder);
  // Both stay undefined until somebody touches them, so the sheet opens with the order as it is
  // and nothing to save.
  const [chosenId, choose] = useState<string>();
  const [wanted, want] = useState<number>();
  const nota = saidNumber(preorder);
  // With one size or none there is nothing to pick, and the sheet only asks for the count.
  const hasSizes = sizes.length > 1;
  const about = {
    title: t(hasSizes ? 'preorderSwap.title' : 'preorderSwap.countTitle'),
    subtitle: `${nota} ${preorder.customer_name}`,
  };
  const { run } = useGuarded('titipan.order.reprice', { title: about.title, requireOnline: true });
  const [goods, ...others] = preorder.lines;
  const stock = getStockMap(preorder.outlet_id).get(goods?.item_id ?? '');
  // Hooks must stay above this return, so that each render runs the same ones.
  if (!goods) return null;

  const quantity = Number(goods.quantity);
  const count = wanted ?? quantity;
  // The price of the whole line, not of one piece; `priceOf` divides it by the old quantity.
  const price = goods.price_minor ?? 0;
  const now = sizes.find(({ id }) => id === goods.variant_id);
  const item = knownItemsById.get(goods.item_id);
  // The line price that a size would have at the wanted count. The agreed price of one piece,
  // 150,000 for a line of 300,000 with 2, is handed to `changedPrice` with the old and the new
  // choice. If the current size is no longer among the sizes, or the item is unknown, the catalog
  // price of the size is used instead.
  const priceOf = (size: ItemVariant) => {
    const then = { size, quantity: count };
    const before = now && { size: now, quantity };
    const each = before && item && changedPrice(item, price / quantity, before, then, goods.once);
    return lineGrossMinor(each ?? size.unit_price_minor, count);
  };
  // A picked size comes first. Without one, a changed count keeps the current size: from 2 to 3
  // gives `now`, and back to 2 gives undefined, which disables the button again.
  const chosen = sizes.find(({ id }) => id === chosenId) ?? (count === quantity ? undefined : now);
  const isSamePrice = !chosen || priceOf(chosen) === price;
  const name = hasSizes && chosen ? variantLabel(chosen, 0, { locale }) : nameOfLine(goods, locale);
  const isWeighed = item?.kind === 'weight';
  const size = count > 1 || !hasSizes ? `${name} ×${fmtQty(count)}` : name;
  // The discount on the line is carried over in proportion to the new price, so that the previewed
  // total does not keep the old amount off.
  const line = chosen && {
    ...goods,
    price_minor: priceOf(chosen),
    off_minor: sameShare(goods.off_minor ?? 0, price, priceOf(chosen)),
  };
  // The other lines are counted in as they are; with nothing chosen the total stays the one of the
  // order.
  const total = line ? goodsTotals(preorder, [line, ...others]).totalRounded : preorder.grand_total_minor;
  const swap = `${about.subtitle} · ${size} · ${fmtChange(preorder.grand_total_minor, total)}`;

  const save = async (token?: string) => {
    // Removal and addition travel in one edit. No price is sent, only item, size and count.
    // `chosen` is set here because the button is disabled without it.
    const content = {
      // The reason is the same in every language: reports count it.
      reason: chosen === now ? 'Ganti jumlah' : 'Ganti ukuran',
      removed_line_ids: [goods.id],
      added: [{ item_id: goods.item_id, variant_id: chosen!.id, quantity: count }],
    };
    const sent = await send(content, (signed) =>
      postTitipanEdit(preorder.order_id, { ...content, ...signed }, token),
    );
    void preorderBoard.refresh(preorder.outlet_id);
    if (!sent) return;
    // Below zero more was paid than the order now costs: a total of 250,000 with 300,000 paid
    // leaves 50,000 to give back.
    const rest = sent.answer.grand_total_minor - preorder.paid_minor;
    const key = rest < 0 ? 'back' : 'done';
    toast.show(t(`preorderSwap.${key}`, { nota, size, amount: fmtIDR(Math.abs(rest)) }), {
      tone: rest < 0 ? 'warn' : 'success',
      wrap: true,
    });
    onClose();
  };

  // A change that leaves the line price alone goes straight to `save` without a token. Any other
  // asks for approval first and shows the old and the new total in the subtitle.
  return (
    <ButtonSheet
      busy={isBusy}
      onClose={onClose}
      icon={I.Swap}
      title={about.title}
      subtitle={`${nota} ${lineSummary(preorder, locale)}`}
      width={460}
      testID="preorder-swap"
      label={
        chosen ? t('preorderSwap.go', { size }) : t(hasSizes ? 'preorderSwap.pick' : 'preorderSwap.count')
      }
      disabled={!chosen}
      onPress={() =>
        void (isSamePrice ? save() : run((approval) => save(approval?.token), { subtitle: swap }))
      }
    >
      <View style={styles.count}>
        <Text style={styles.name}>{t('preorderSwap.howMany')}</Text>
        <CountStepper
          count={count}
          min={isWeighed ? 0.1 : 1}
          max={MOST}
          onChange={want}
          label={t('preorderSwap.howMany')}
          {...(isWeighed && { decimals: GRAMS })}
        />
      </View>
      {(hasSizes ? sizes : []).map((size, at) => {
        // Inside this callback `size` is the variant and hides the text of the same name above.
        const isNow = size.id === goods.variant_id;
        const isChosen = size.id === chosenId;
        // True only when this size is really counted. For uncounted stock the note stays empty, as
        // a 0 would wrongly read as sold out.
        const left = stock && !stock.uncountedVariants?.has(size.id) && !stock.neverCounted;
        // What open bills hold is taken off: 5 in stock with 2 on open bills leaves 3 free. A
        // missing entry counts as 0.
        const free = (stock?.byVariant.get(size.id) ?? 0) - (stock?.openBills?.get(size.id) ?? 0);
        const label = variantLabel(size, at, { locale });
        const note = isNow
          ? t('preorderSwap.now')
          : !left
            ? ''
            : free > 0
              ? t('preorderSwap.there', { n: fmtStock(free) })
              : t('preorderSwap.none');
        // Pressing the current size clears the pick instead of storing its id, so `chosen` falls
        // back to the rule for a changed count. That row is disabled until another size is picked,
        // since there is nothing to clear before.
        return (
          <Press
            key={size.id}
            role="radio"
            checked={isChosen}
            disabled={isNow && chosenId === undefined}
            label={[label, fmtIDR(priceOf(size)), note].filter(Boolean).join(', ')}
            onPress={() => choose(isNow ? undefined : size.id)}
            style={[
              styles.size,
              { borderColor: isChosen ? theme.text : theme.chipBorder },
              isChosen && { backgroundColor: theme.chip },
            ]}
          >
            <View style={styles.texts}>
              <Text style={[styles.name, isNow && { color: theme.textSub }]}>{label}</Text>
              {note !== '' && <SubText style={styles.note}>{note}</SubText>}
            </View>
            <Rupiah amount={priceOf(size)} style={[styles.price, isNow && { color: theme.textSub }]} />
          </Press>
        );
      })}
      {line && !isSamePrice && (
        <SumRow isTotal label={t('titipanHandover.total')} was={preorder.grand_total_minor} amount={total} />
      )}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  count: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginBottom: 12 },
  size: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderWidth: 1.5,
    borderRadius: 14,
    marginBottom: 8,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 17 },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
