/*
 * Shows the sheet with which a cashier ends a preorder whose goods can't be had, and sends that to
 * the server. The chosen chip, or the typed text, becomes one reason string, and that string both
 * unlocks the button and goes into the request. A press runs through the guard for
 * titipan.order.cancel first, then through the order change, then refreshes the board. The toast
 * and the closing come last, and only when the change was sent.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { preorderBoard } from '../../api/preorder/board';
import { postPreorderUnavailable } from '../../api/preorder/preorders';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import { lineSummary, saidNumber, type Words } from '../../titipan/board/goodsWords';
import { useOrderChange } from '../../titipan/changes/useOrderChange';
import { canTell, type News, tellAction } from '../board/contact';
import type { Preorder } from '../board/preorder';

/**
 * Each code is also the end of a translation key, preorderUnavailable.reason.<code>, so a new one
 * needs its text as well. Only 'other' opens the text field.
 */
const REASONS = ['supplier', 'discontinued', 'damaged', 'other'] as const;

/** Nobody can get the goods any more. The money goes back when the customer comes. */
export function UnavailableSheet(props: {
  preorder: Preorder;
  words: Words;
  onTell: (news: News) => void;
  onClose: () => void;
}) {
  const { preorder, words, onClose } = props;
  const { t, locale } = words;
  const toast = useToast();
  const { isBusy, send } = useOrderChange(preorder);
  const nota = saidNumber(preorder);
  const about = `${nota} ${preorder.customer_name}`;
  const goods = `${about} · ${lineSummary(preorder, locale)}`;
  // What the guard is asked with. It names the goods too, while the sheet's own subtitle has just
  // the number and the customer.
  const question = { title: t('preorderUnavailable.title'), subtitle: goods, requireOnline: true };
  const { run } = useGuarded('titipan.order.cancel', question);
  const [code, choose] = useState<(typeof REASONS)[number]>('supplier');
  const [typed, type] = useState('');
  // The server gets the words and not the code: a chip sends its translated label, in the language
  // of the screen. For 'other' it is the trimmed text, so "   " becomes '' and keeps the button
  // disabled.
  const reason = code === 'other' ? typed.trim() : t(`preorderUnavailable.reason.${code}`);

  const save = () =>
    run(async (approval) => {
      // The event id comes from send and has to go into the request as it is given. The approval
      // is optional, and without one the token is undefined.
      const sent = await send({ reason }, ({ client_event_id }) =>
        postPreorderUnavailable(preorder.order_id, { reason, client_event_id }, approval?.token),
      );
      // Stands before the check on purpose of order: the board is also refreshed when send comes
      // back with nothing, and the sheet then stays open with the reason still in it. Nothing
      // waits for the refresh.
      void preorderBoard.refresh(preorder.outlet_id);
      if (!sent) return;
      // Spreading false adds nothing, so a customer who can't be told gets the plain toast without
      // the action.
      toast.show(t('preorderUnavailable.done', { nota }), {
        tone: 'success',
        wrap: true,
        ...(canTell(preorder) && tellAction(t, () => props.onTell('unavailable'))),
      });
      onClose();
    });

  return (
    <ButtonSheet
      busy={isBusy}
      onClose={onClose}
      icon={I.Box}
      iconTone="rose"
      title={t('preorderUnavailable.title')}
      subtitle={about}
      width={560}
      testID="preorder-unavailable"
      tone="danger"
      label={t('preorderUnavailable.go')}
      disabled={reason === ''}
      onPress={() => void save()}
    >
      {preorder.paid_minor > 0 && (
        <Text style={styles.lead}>
          {t('preorderUnavailable.back', {
            amount: fmtIDR(preorder.paid_minor),
            name: preorder.customer_name,
          })}
        </Text>
      )}
      <FormPart label={t('preorderUnavailable.why')}>
        <View style={styles.reasons}>
          {REASONS.map((each) => (
            <SelectChip
              key={each}
              label={t(`preorderUnavailable.reason.${each}`)}
              selected={each === code}
              onPress={() => choose(each)}
            />
          ))}
        </View>
        {code === 'other' && (
          <TextField
            value={typed}
            maxLength={120}
            onChangeText={type}
            placeholder={t('preorderUnavailable.what')}
            accessibilityLabel={t('preorderUnavailable.what')}
          />
        )}
      </FormPart>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  lead: { fontSize: 15, lineHeight: 21 },
  reasons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
