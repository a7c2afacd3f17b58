/*
 * Corrects the name and phone number of an order's customer. The fields start from the order and
 * live in the sheet until save sends them through useOrderChange; once that has gone through, the
 * board is refreshed, a toast names the order and the sheet closes.
 */
import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { preorderBoard } from '../../api/preorder/board';
import { postTitipanEdit } from '../../api/titipan/titipan';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { useToast } from '../../kit/toast/useToast';
import type { Goods } from '../board/goods';
import { saidNumber } from '../board/goodsWords';
import { useOrderChange } from './useOrderChange';

/** One digit was wrong, and a stranger would hear of the goods. */
export function WhoSheet({ goods, onClose }: { goods: Goods; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const { isBusy, send } = useOrderChange(goods);
  // Read once, when the sheet opens: goods that change later don't overwrite what is being typed.
  const [name, setName] = useState(goods.customer_name);
  const [phone, setPhone] = useState(() => localIDPhone(goods.customer_phone_e164 ?? ''));
  const save = async () => {
    const reason = t('titipanWho.title');
    // One object serves both send and the posted body, so the two can't differ. What send passes
    // back as signed is spread last and wins where names clash.
    const who = { reason, customer_name: name.trim(), customer_phone: phone.trim() };
    const sent = await send(who, (signed) => postTitipanEdit(goods.order_id, { ...who, ...signed }, null));
    // The sheet stays open with what was typed, for another try.
    if (!sent) return;
    // Not awaited: the toast and the closing don't wait for the board.
    void preorderBoard.refresh(goods.outlet_id);
    toast.show(t('titipanWho.done', { nota: saidNumber(goods) }), { tone: 'success' });
    onClose();
  };
  // A name of nothing but spaces counts as empty. onPress checks this again, so save doesn't run
  // for it even if a press gets through.
  return (
    <ButtonSheet
      title={t('titipanWho.title')}
      subtitle={saidNumber(goods)}
      width={460}
      busy={isBusy}
      onClose={onClose}
      label={t('common.save')}
      inactive={name.trim() === ''}
      onPress={() => name.trim() !== '' && void save()}
    >
      <View style={styles.fields}>
        <TextField
          purpose="personName"
          maxLength={100}
          value={name}
          onChangeText={setName}
          placeholder={t('titipanForm.name')}
          accessibilityLabel={t('titipanForm.name')}
        />
        <TextField
          keyboardType="phone-pad"
          maxLength={20}
          value={phone}
          onChangeText={setPhone}
          placeholder={t('titipanForm.phone')}
          accessibilityLabel={t('titipanForm.phone')}
        />
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({ fields: { gap: 8 } });
