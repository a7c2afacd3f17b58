import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePromotions } from '../../api/promo/promotions';
import { correctPaymentMethod } from '../../api/transactions/paymentCorrection';
import type { RecentOrder, RecentOrderPayment } from '../../api/transactions/recentOrders';
import { createOnce } from '../../api/write/once';
import { useLocale, useT } from '../../i18n/I18nProvider';

import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { MutedText, SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import type { PaymentMethods } from '../../payment/usePaymentMethods';
import { askManager } from '../../session/approval/askManager';
import { askOverLimit, takesOwnerCodes } from '../../session/approval/owner/askOverLimit';
import { useCapMode } from '../../session/permissions/useCan';
import { NoteRow } from '../../shift/NoteRow';
import { type CorrectionTarget, correctionTargets } from './correctable';
import { offersLost } from './offersLost';
import { useTakePaymentBack } from './useTakePaymentBack';
import { WrongAmountSheet } from './WrongAmountSheet';

const REASON_KEYS = ['payCorrection.reason.mistap', 'payCorrection.reason.changedMind'];

const keyOf = ({ method, custom }: CorrectionTarget) => custom?.id ?? method;

/** Books a payment as what it really came by. */
export function PaymentCorrectionSheet(props: {
  order: RecentOrder;
  payment: RecentOrderPayment;
  methods: PaymentMethods;
  /** What it was for is still owed or to come, so its amount can be put right, too. */
  canTakeBack: boolean;
  onClose: () => void;
  onCorrected: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const { order, payment, methods, canTakeBack } = props;
  const { labelOf } = methods;
  const subtitle = t('payCorrection.subtitleTpl', {
    amount: formatIDR(payment.amount),
    from: labelOf(payment.method, payment.custom_method_name),
  });
  const mode = useCapMode('sales.payment.correct');
  // One correction, however often it is tapped. To another method it is another, since the first may have been booked.
  const [once] = useState(createOnce);
  const [target, pick] = useState<CorrectionTarget | null>(null);
  const [reasonKey, giveReason] = useState(REASON_KEYS[0]!);
  const { busy, problem, attempt } = useAttempt();

  const offered = correctionTargets(methods.groups, payment);
  const nameOf = ({ method, custom }: CorrectionTarget) => labelOf(method, custom?.name);
  const locale = useLocale();
  const promotions = usePromotions();
  const lost = target ? offersLost(order, promotions, target.method) : [];

  /** With a manager's PIN, or the code of an owner who is elsewhere; null when nobody agreed. */
  const agree = async (to: CorrectionTarget): Promise<{ token?: string } | null> => {
    if (mode !== 'approval') return {};
    const { id: paymentId, amount } = payment;
    const change = `${labelOf(payment.method, payment.custom_method_name)} → ${nameOf(to)}`;
    const question = {
      capability: 'sales.payment.correct',
      subtitle: `${formatIDR(amount)} · ${change}`,
      requireOnline: true,
    } as const;
    if (!takesOwnerCodes()) return askManager(question);
    const given = await askOverLimit({
      ...question,
      title: t('payCorrection.approve'),
      paymentId,
      amount,
      base: amount,
      cartKey: `payment ${paymentId}`,
      orderId: order.id,
      orderRef: order.order_number,
      reason: change,
    });
    if (given?.by === 'pin') return given.pin;
    return given && 'token' in given ? given : null;
  };

  const save = useOneAtATime(async (to: CorrectionTarget) => {
    const approval = await agree(to);
    if (!approval) return;
    await attempt(async () => {
      const correction = { to_method: to.method, to_custom_method_id: to.custom?.id, reason: t(reasonKey) };
      const send = (client_event_id: string) =>
        correctPaymentMethod(
          { orderId: order.id, paymentId: payment.id },
          { client_event_id, ...correction },
          approval.token,
        );
      await once(payment.id, send, keyOf(to));
      const done = { order: order.order_number, to: nameOf(to) };
      toast.show(t('payCorrection.doneTpl', done), { tone: 'success' });
      finish();
    });
  });

  const finish = () => {
    props.onCorrected();
    props.onClose();
  };
  const back = useTakePaymentBack({ order, payment, subtitle, onDone: finish });
  const [asksAmount, askAmount] = useState(false);
  if (asksAmount) {
    return (
      <WrongAmountSheet
        order={order}
        payment={payment}
        subtitle={subtitle}
        isCounted={false}
        onBack={() => askAmount(false)}
        onClose={props.onClose}
        onDone={finish}
      />
    );
  }

  return (
    <ButtonSheet
      busy={busy}
      onClose={props.onClose}
      title={t('payCorrection.approve')}
      subtitle={subtitle}
      icon={I.Swap}
      width={520}
      label={target ? t('payCorrection.moveTpl', { to: nameOf(target) }) : t('payCorrection.pick')}
      disabled={!target}
      onPress={() => target && save(target)}
    >
      <View style={styles.body}>
        {problem && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={problem} alert />}
        <View role="group" aria-label={t('payCorrection.pick')} style={styles.chips}>
          {offered.map((each) => (
            <SelectChip
              key={keyOf(each)}
              label={nameOf(each)}
              selected={target !== null && keyOf(each) === keyOf(target)}
              disabled={busy}
              onPress={() => pick(each)}
            />
          ))}
        </View>
        {lost.map(({ promotion_id, name_localized, amount_gross_minor }) => (
          <Note key={promotion_id} tone="gold">
            {t('payCorrection.offerTpl', {
              name: pickLocalized(name_localized, locale, t('promo.tab')),
              to: target ? nameOf(target) : '',
              amount: formatIDR(amount_gross_minor),
            })}
          </Note>
        ))}
        <MutedText style={styles.label}>{t('payCorrection.reasonLabel')}</MutedText>
        <View style={styles.chips}>
          {REASON_KEYS.map((key) => (
            <SelectChip
              key={key}
              label={t(key)}
              selected={key === reasonKey}
              disabled={busy}
              onPress={() => giveReason(key)}
            />
          ))}
        </View>
        {canTakeBack && (
          <View style={[styles.never, { borderColor: theme.rowRule }]}>
            <SubText style={styles.about}>{t('payCorrection.neverAbout')}</SubText>
            <View style={styles.chips}>
              <GhostButton disabled={back.busy} onPress={() => askAmount(true)}>
                {t('payCorrection.wrongAmount')}
              </GhostButton>
              <GhostButton tone="danger" disabled={back.busy} onPress={() => void back.takeBack(0)}>
                {t('payCorrection.never')}
              </GhostButton>
            </View>
          </View>
        )}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12, paddingBottom: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  never: { gap: 8, paddingTop: 12, borderTopWidth: 1, alignItems: 'flex-start' },
  about: { fontSize: 14, lineHeight: 20 },
});
