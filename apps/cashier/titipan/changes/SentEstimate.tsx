/*
 * Shows an estimate that waits for its answer and offers the ways on: the customer agrees here,
 * gets the message once more, or the estimate is changed. Agreeing and sending share one `send`
 * and its busy state, so the buttons are held while either runs. When the server doesn't queue the
 * message itself, the sheet writes it and opens WhatsApp on the till.
 */
import { waMeLink, waPhone } from '@meradin/domain/contact/waMeLink';
import type { TitipanEstimate } from '@meradin/wire/titipan/titipanRow';
import { Linking, StyleSheet, View } from 'react-native';
import { reachOf } from '../../api/http/serverAddress';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { approveTitipanEstimate, resendTitipanEstimate } from '../../api/titipan/titipan';
import { customerWords } from '../../i18n/customerWords';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { pageReachKey } from '../../kit/media/reachTexts';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { SubText, Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { writtenShopName } from '../../shell/printedBusinessName';
import type { Goods } from '../board/goods';
import { saidNumber, type Words, whenWord } from '../board/goodsWords';
import { SumRow } from './SumRow';
import { useOrderChange } from './useOrderChange';

/** The customer has the price before them, or says yes right here. */
export function SentEstimate(props: {
  goods: Goods;
  words: Words;
  estimate: TitipanEstimate;
  /** It was mistyped, or there is more to do. */
  onChange: () => void;
  onClose: () => void;
}) {
  const { goods, words, estimate, onClose } = props;
  const { t } = words;
  const toast = useToast();
  const { isBusy, send } = useOrderChange(goods);
  const nota = saidNumber(goods);
  const { customer_name: name, order_id: id } = goods;
  const total = fmtIDR(estimate.total_minor);
  // A count of 0 means it was made but not sent: the button then says send instead of again, and
  // the text gives the amount in place of a time.
  const isSent = estimate.sent_count > 0;
  const phone = waPhone(goods.customer_phone_e164);
  // When there is a key, it shows a note under the address and also switches the message to its
  // wording for the shop.
  const whyNot = pageReachKey(reachOf(estimate.url));

  // Only ids go out, no amount, so the yes is to the estimate as the server has it. Without an
  // answer the sheet stays open.
  const agree = async () => {
    if (!(await send({ agreed: estimate.id }, () => approveTitipanEstimate(id, estimate.id)))) return;
    toast.show(t('titipanEstimate.agreed', { nota }), { tone: 'success' });
    onClose();
  };
  // Tries the server first and falls back to the messenger on this device. The sheet stays open
  // after both, since the customer still has to answer.
  const again = async () => {
    // What can go nowhere mustn’t count as sent.
    if (!phone) return toast.show(t('titipanEstimate.noPhone', { name }), { tone: 'warn' });
    // The count is the content, so once it has gone up, the next sending is a different change and
    // not a repeat of the last.
    const sent = await send({ again: estimate.sent_count }, ({ client_event_id }) =>
      resendTitipanEstimate(id, estimate.id, client_event_id),
    );
    if (!sent) return;
    // The server has taken the message, so opening WhatsApp as well would write to the customer
    // twice.
    if (sent.answer.whatsapp === 'queued') {
      if (sent.answer.is_kept) toast.show(t('kept.sample'), { tone: 'info', wrap: true });
      else toast.show(t('titipanEstimate.sent', { name }), { tone: 'success' });
      return;
    }
    // The till may have no outlet yet; then the name is empty and the locale undefined.
    const { name: outlet = '', message_locale } = getTillOutlet() ?? {};
    const shop = writtenShopName(outlet);
    // The message is in the outlet's language for customers, which needn't be the one this till is
    // set to, so `t` from above won't do.
    const { t: written } = await customerWords(message_locale);
    const key = whyNot ? 'titipanEstimate.messageInShop' : 'titipanEstimate.message';
    const text = written(key, { name, shop, nota, total, url: estimate.url });
    // There may be no link, or the device may refuse to open it; both end in the same warning.
    const url = waMeLink(phone, text);
    const fail = () => toast.show(t('titipanHandover.noMessenger'), { tone: 'warn' });
    if (url) Linking.openURL(url).catch(fail);
    else fail();
  };

  // While a request runs the sheet gets no `onClose`, so it can't be closed before the answer is
  // in. The address can be selected, for passing it on by hand.
  return (
    <ModalSheet
      onClose={isBusy ? undefined : onClose}
      icon={I.Wrench}
      title={t('titipanEstimate.waiting')}
      subtitle={`${nota} ${name}`}
      footer={
        <>
          <GhostButton icon={I.Chat} disabled={isBusy} onPress={() => void again()} style={styles.again}>
            {t(isSent ? 'titipanEstimate.again' : 'titipanEstimate.send')}
          </GhostButton>
          <PrimaryCta
            testID="estimate-agree"
            label={t('titipanEstimate.agree')}
            busy={isBusy}
            onPress={() => void agree()}
            style={styles.agree}
          />
        </>
      }
    >
      <SumRow isTotal label={t('titipanEstimate.title')} amount={estimate.total_minor} />
      <SubText>
        {isSent
          ? t('titipanEstimate.sentAt', { when: whenWord(estimate.last_sent_at, words) })
          : t('titipanEstimate.unsent', { amount: total })}
        {'\n'}
        {t('titipanEstimate.until', { when: whenWord(estimate.expires_at, words) })}
      </SubText>
      <Text selectable style={styles.url}>
        {estimate.url}
      </Text>
      {whyNot && <Note tone="gold">{t(whyNot)}</Note>}
      <View style={styles.change}>
        <GhostButton icon={I.Edit} disabled={isBusy} onPress={props.onChange}>
          {t('titipanEstimate.change')}
        </GhostButton>
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  again: { flexShrink: 1 },
  agree: { flexGrow: 1, flexShrink: 1 },
  change: { flexDirection: 'row', marginTop: 12 },
  url: { marginTop: 12, fontSize: 14, lineHeight: 20 },
});
