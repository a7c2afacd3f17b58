/*
 * Writes down what went wrong with an order, with an amount off if there is one, and takes back
 * amounts given before. Both ways go through the same `send`, and whatever alters the price passes
 * the approval guard first. The amount can be typed only while the goods are open and repricing is
 * offered; otherwise it stays at zero and the issue is saved without approval. After an answer the
 * sheet closes, and without one it stays as it was.
 */
import { goodsTotals, mostOff } from '@meradin/domain/titipan/goodsTotals';
import type { TitipanIssueKind } from '@meradin/wire/titipan/titipanRow';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { postTitipanIssue, takeTitipanCutBack } from '../../api/titipan/titipan';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { fmtChange, fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { Note } from '../../kit/settings/Note';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import { type Goods, isOpenGoods } from '../board/goods';
import { saidNumber, type Words } from '../board/goodsWords';
import { SumRow } from './SumRow';
import { useOrderChange } from './useOrderChange';

/**
 * Offered for vehicles and where `hasBags` is false. Both lists are written out by hand, so a kind
 * added to the wire type doesn't show up until it is put in here.
 */
const KINDS: readonly TitipanIssueKind[] = ['rusak', 'hilang', 'lainnya'];
/** What happens to clothes only. */
const OF_CLOTHES: readonly TitipanIssueKind[] = ['rusak', 'luntur', 'hilang', 'susut', 'lainnya'];

/** Something went wrong with the goods, and perhaps the customer pays less for it. */
export function IssueSheet({ goods, words, onClose }: { goods: Goods; words: Words; onClose: () => void }) {
  const { t } = words;
  const toast = useToast();
  const { isBusy, send } = useOrderChange(goods);
  const nota = saidNumber(goods);
  const about = `${nota} ${goods.customer_name}`;
  // One guard for giving and for taking back. Its title is that of giving, so `takeBack` passes
  // its own.
  const reprice = useGuarded('titipan.order.reprice', { title: t('titipanIssue.cut') });
  // Null keeps the save button disabled, and that is what `kind!` in `save` relies on.
  const [kind, setKind] = useState<TitipanIssueKind | null>(null);
  const [note, setNote] = useState('');
  const [typed, setCut] = useState('');
  // The pad keeps text, and an empty one becomes 0, which means no cut all through this sheet.
  const cut = Number(typed);

  // The approval shows the cut itself going to zero, not the order's total: for 20.000 given it
  // reads as a change from 20.000 to 0. The new total is known only from the answer, and the toast
  // says that one.
  const takeBack = (issueId: string, given: number) =>
    reprice.run(
      async (approval) => {
        // The issue's id is the content here, which keeps this change apart from a save and from
        // taking back another cut. The request itself carries just the signed fields.
        const sent = await send({ takeBack: issueId }, (signed) =>
          takeTitipanCutBack(goods.order_id, issueId, signed, approval?.token),
        );
        if (!sent) return;
        const amount = fmtIDR(sent.answer.grand_total_minor);
        toast.show(t('titipanIssue.takenBack', { nota, amount }), { tone: 'success' });
        onClose();
      },
      { title: t('titipanIssue.takeBack'), subtitle: `${about} · ${fmtChange(given, 0)}` },
    );
  // Without a cut the order's own total is used and not worked out anew, so the sum can't move
  // through rounding when nothing is taken off.
  const total = cut > 0 ? goodsTotals(goods, goods.lines, cut).totalRounded : goods.grand_total_minor;
  const repriced = `${about} · ${fmtChange(goods.grand_total_minor, total)}`;
  // Called with a token when there is a cut and without one when there isn't. A cut of 0 is sent
  // as 0, and a note of nothing but spaces as an empty text.
  const save = async (token?: string) => {
    const content = { kind: kind!, note: note.trim(), compensation_minor: cut };
    const sent = await send(content, (signed) =>
      postTitipanIssue(goods.order_id, { ...content, ...signed }, token),
    );
    if (!sent) return;
    const amount = fmtIDR(sent.answer.grand_total_minor);
    // The total is mentioned only when this issue lowered it.
    const text = cut > 0 ? t('titipanIssue.savedCut', { nota, amount }) : t('titipanIssue.saved', { nota });
    toast.show(text, { tone: 'success' });
    onClose();
  };

  // Earlier cuts can be taken back only while the goods are open, and only those with an id and an
  // amount above zero are listed. `hasBags` is compared with false on purpose: when it is
  // undefined, the list for clothes is shown. The pad stops at `mostOff`. For goods no longer
  // open, a hint about refunds stands in its place.
  return (
    <ButtonSheet
      busy={isBusy}
      onClose={onClose}
      icon={I.AlertTri}
      iconTone="rose"
      title={t('titipanIssue.title')}
      subtitle={about}
      testID="issue-save"
      label={t(kind ? 'titipanWorker.save' : 'titipanIssue.pickKind')}
      disabled={!kind}
      onPress={() =>
        void (cut > 0 ? reprice.run((approval) => save(approval?.token), { subtitle: repriced }) : save())
      }
    >
      {isOpenGoods(goods) &&
        reprice.isOffered &&
        goods.issues?.map(
          ({ id, kind: known, compensation_minor: given }) =>
            id &&
            given > 0 && (
              <SumRow
                key={id}
                label={`${t('titipanIssue.cut')}, ${t(`titipanIssue.kind.${known}`)}`}
                amount={given}
              >
                <GhostButton disabled={isBusy} onPress={() => void takeBack(id, given)}>
                  {t('titipanIssue.takeBack')}
                </GhostButton>
              </SumRow>
            ),
        )}
      <FormPart label={t('titipanIssue.what')}>
        <View style={styles.kinds}>
          {(words.hasBags === false || words.isVehicle ? KINDS : OF_CLOTHES).map((each) => (
            <SelectChip
              key={each}
              label={t(`titipanIssue.kind.${each}`)}
              selected={each === kind}
              onPress={() => setKind(each)}
            />
          ))}
        </View>
        <TextField
          purpose="note"
          maxLength={500}
          value={note}
          onChangeText={setNote}
          placeholder={t('titipanIssue.note')}
          accessibilityLabel={t('titipanIssue.note')}
        />
      </FormPart>
      {!isOpenGoods(goods) ? (
        <Note>{t('titipanIssue.refundHint')}</Note>
      ) : (
        reprice.isOffered && (
          <FormPart label={t('titipanIssue.cut')}>
            <PadAmountTile
              title={t('titipanIssue.cut')}
              subtitle={about}
              value={typed}
              max={mostOff(goods)}
              zeroOk
              onChange={setCut}
            />
          </FormPart>
        )
      )}
      {cut > 0 && (
        <SumRow isTotal label={t('titipanHandover.total')} was={goods.grand_total_minor} amount={total} />
      )}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  kinds: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
