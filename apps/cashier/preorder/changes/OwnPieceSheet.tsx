/*
 * Gives the first line of a preorder a new price, either worked out from a corrected measure or
 * typed directly. Both inputs end in one derived price per piece, from which the new order total
 * is previewed. Saving runs through the approval guard, then the signed edit, then a refresh of
 * the board. The toast is worked out from the server's new total, not from the preview.
 */
import { goodsTotals, priceOfLine } from '@meradin/domain/titipan/goodsTotals';
import { useState } from 'react';
import { preorderBoard } from '../../api/preorder/board';
import { postTitipanEdit } from '../../api/titipan/titipan';
import { FormPart } from '../../kit/form/FormPart';
import { fmtChange, fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { padTextOf, padValue } from '../../kit/pad/padValue';
import { useToast } from '../../kit/toast/useToast';
import { measureOfNote, OPEN_PRICE_CAP, withMeasure } from '../../order/openItem';
import { useGuarded } from '../../session/approval/useGuarded';
import { nameOfLine, saidNumber, type Words } from '../../titipan/board/goodsWords';
import { SumRow } from '../../titipan/changes/SumRow';
import { useOrderChange } from '../../titipan/changes/useOrderChange';
import type { Preorder } from '../board/preorder';

/** What no catalog has was measured anew, or costs something else than was thought. */
export function OwnPieceSheet(props: { preorder: Preorder; words: Words; onClose: () => void }) {
  const { preorder, words, onClose } = props;
  const { t, locale } = words;
  const toast = useToast();
  const { isBusy, send } = useOrderChange(preorder);
  const nota = saidNumber(preorder);
  const about = { title: t('preorderPiece.title'), subtitle: `${nota} ${preorder.customer_name}` };
  const { run } = useGuarded('titipan.order.reprice', { title: about.title, requireOnline: true });
  const [piece, ...others] = preorder.lines;
  // A missing, zero or unreadable quantity counts as 1, so the division below cannot give NaN or
  // Infinity.
  const quantity = Number(piece?.quantity) || 1;
  // The price of one piece: a line of 300,000 for 2 gives 150,000.
  const before = piece ? priceOfLine(piece) / quantity : 0;
  const measure = measureOfNote(piece?.note);
  const [typedMeasure, setMeasure] = useState(measure ? padTextOf(measure.size) : '');
  // Null means that no price was typed and the price follows the measure. An emptied field is ''
  // instead, which counts as 0 and blocks saving.
  const [typedPrice, setPrice] = useState<string | null>(null);
  // Stands below the hooks, since React needs the same hooks to run on each render.
  if (!piece) return null;

  const measured = measure && withMeasure(piece.note ?? '', measure, padValue(typedMeasure) ?? 0);
  // A typed price wins over the measured one, and without either the old price stands, rounded.
  const price = typedPrice !== null ? Number(typedPrice) : (measured?.price ?? Math.round(before));
  const isChanged = price > 0 && price !== before;
  // The preview needs the price of the whole line, while `save` sends the price of one piece: 2
  // pieces at 175,000 make 350,000 here and 175,000 in the request.
  const line = { ...piece, price_minor: price * quantity };
  const total = goodsTotals(preorder, [line, ...others]).totalRounded;

  const save = (token?: string) => {
    // The new note goes along only while the price comes from the measure. After a typed price
    // this is false, which spreads to nothing.
    const note = measured && typedPrice === null && { note: measured.note };
    const content = {
      reason: 'Ganti ukuran',
      repriced: [{ line_id: piece.id, price_minor: price, ...note }],
    };
    return send(content, (signed) => postTitipanEdit(preorder.order_id, { ...content, ...signed }, token));
  };
  const change = () =>
    run(
      async (approval) => {
        const sent = await save(approval?.token);
        void preorderBoard.refresh(preorder.outlet_id);
        if (!sent) return;
        // With 300,000 paid and a new total of 250,000 this is -50,000, shown as 50,000 to give
        // back in the warning tone. Zero counts as done.
        const rest = sent.answer.grand_total_minor - preorder.paid_minor;
        const key = rest < 0 ? 'back' : 'done';
        toast.show(t(`preorderPiece.${key}`, { nota, amount: fmtIDR(Math.abs(rest)) }), {
          tone: rest < 0 ? 'warn' : 'success',
          wrap: true,
        });
        onClose();
      },
      { subtitle: `${about.subtitle} · ${fmtChange(preorder.grand_total_minor, total)}` },
    );

  return (
    <ButtonSheet
      busy={isBusy}
      onClose={onClose}
      icon={I.Edit}
      title={about.title}
      subtitle={`${nota} ${nameOfLine(piece, locale)}`}
      width={460}
      testID="piece-save"
      label={t('common.save')}
      disabled={!isChanged}
      onPress={() => void change()}
    >
      {measure && (
        <FormPart label={t(`openItem.amount.${measure.unit}`)}>
          <PadAmountTile
            mode="decimal"
            decimals={3}
            unit={measure.label}
            title={t(`openItem.amount.${measure.unit}`)}
            value={typedMeasure}
            onChange={(text) => {
              setMeasure(text);
              // Drops a price typed earlier; otherwise it would keep hiding the price of the new
              // measure.
              setPrice(null);
            }}
          />
        </FormPart>
      )}
      <FormPart label={t('openItem.price.pcs')}>
        <PadAmountTile
          title={t('openItem.price.pcs')}
          value={String(price)}
          max={OPEN_PRICE_CAP}
          onChange={setPrice}
        />
      </FormPart>
      {isChanged && (
        <SumRow isTotal label={t('titipanHandover.total')} was={preorder.grand_total_minor} amount={total} />
      )}
    </ButtonSheet>
  );
}
