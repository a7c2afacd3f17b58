/*
 * Closes an order that nobody came to fetch, after showing how many days it has been ready and
 * what was paid on it. A press goes through approval and then through `send`, and only an answer
 * brings the toast and closes the sheet.
 */
import { daysReady } from '@meradin/domain/titipan/waiting';
import { postTitipanCloseUnclaimed } from '../../api/titipan/titipan';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import type { Goods } from '../board/goods';
import { saidNumber, type Words } from '../board/goodsWords';
import { useOrderChange } from '../changes/useOrderChange';

/** Nobody has come for so long that the shop does with it what its notas say. */
export function UnclaimedSheet(props: {
  goods: Goods;
  words: Words;
  onClose: () => void;
  onGone: () => void;
}) {
  const { goods, words, onClose } = props;
  const { t, time } = words;
  const toast = useToast();
  const { isBusy, send } = useOrderChange(goods);
  const nota = saidNumber(goods);
  const about = `${nota} ${goods.customer_name}`;
  // Asks for the same right as calling an order off, so whoever may do the one may do the other.
  const { run } = useGuarded('titipan.order.cancel', { title: t('titipanUnclaimed.title'), subtitle: about });
  const close = () =>
    run(async (approval) => {
      // The content is the same each time, so while this sheet stays open, a press after a lost
      // answer repeats the same change under the same event id.
      const sent = await send({ unclaimed: true }, (signed) =>
        postTitipanCloseUnclaimed(goods.order_id, signed, approval?.token),
      );
      // Null means that it failed and the person was told, so the sheet stays for another try.
      if (!sent) return;
      toast.show(t('titipanUnclaimed.done', { nota }), { tone: 'success' });
      onClose();
      props.onGone();
    });
  return (
    <ButtonSheet
      busy={isBusy}
      onClose={onClose}
      icon={I.Box}
      iconTone="rose"
      title={t('titipanUnclaimed.title')}
      subtitle={about}
      testID="close-unclaimed"
      tone="danger"
      label={t('titipanUnclaimed.close')}
      onPress={() => void close()}
    >
      <Text>
        {t('titipanUnclaimed.days', { n: daysReady(goods, time) })}{' '}
        {goods.paid_minor > 0 && t('titipanUnclaimed.kept', { amount: fmtIDR(goods.paid_minor) })}
      </Text>
    </ButtonSheet>
  );
}
