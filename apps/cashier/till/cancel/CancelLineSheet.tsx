/*
 * Collects the quantity and the reason for cancelling a line, then a PIN if the decision asks for
 * one. Both steps share the state of this component: confirming either runs `cancel` at once or
 * switches to `CancelApproval`, which calls the same `cancel` with its grant. After a refusal the
 * sheet can be opened with the earlier answers and goes straight to the PIN.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { cartIdentity } from '../../cart/cartIdentity';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Text } from '../../kit/text/Text';
import type { ApprovalGrant } from '../../session/types';
import { closeSheet } from '../sheets';
import { CancelApproval } from './CancelApproval';
import { CancelReasons } from './CancelReasons';
import { cancelFacts, isDivisible, type LineToCancel } from './cancelRules';
import { useExecuteCancel } from './useExecuteCancel';

/** How many of a line the guests don't want, and why. */
export function CancelLineSheet({ line, decision, refused }: LineToCancel) {
  const t = useT();
  const execute = useExecuteCancel();
  const title = useCart((cart) => cartIdentity(cart, t));
  const order = useCart((cart) => cart.order);
  // An outlet that isn't known yet counts as one without a kitchen display.
  const facts = cancelFacts(line, order, useTillOutlet()?.uses_kds === true);
  const divisible = isDivisible(line);
  // Starts at 1 where the line can be divided, so that one tap too few doesn't cancel all three
  // lattes. A line that can't be divided goes as a whole, even when its quantity is 0.5.
  const [qty, setQty] = useState(refused?.qty ?? (divisible ? 1 : line.qty));
  const [reason, setReason] = useState(refused?.reason ?? '');
  // Skips the first step only for a refused attempt whose decision now needs a PIN.
  const [asksPin, askPin] = useState(refused !== undefined && decision.kind !== 'reason');

  const cancel = (approval?: ApprovalGrant) => {
    // Quantity and reason are already held by this call, so closing the sheet doesn't lose them.
    closeSheet();
    void execute({ line, qty, reason, approval });
  };

  // The second check also narrows the type, since `CancelApproval` takes no decision of kind
  // `reason`. Going back from it keeps quantity and reason.
  if (asksPin && decision.kind !== 'reason') {
    return (
      <CancelApproval
        {...decision}
        line={line}
        itemName={divisible ? `${qty} ${line.name}` : line.name}
        facts={facts}
        reason={reason}
        onBack={() => askPin(false)}
        onApproved={cancel}
      />
    );
  }
  // Confirming stays disabled until there is a reason. The chip for the whole quantity appears
  // from 3 up, as with 2 a single step already reaches it.
  return (
    <ButtonSheet
      title={t('cancelLine.titleTpl', { name: line.name })}
      subtitle={facts.started ? t('cancelLine.started') : title}
      width={520}
      onClose={closeSheet}
      beside={
        <GhostButton onPress={closeSheet} style={styles.keep}>
          {t('cancelLine.keep')}
        </GhostButton>
      }
      label={divisible ? t('cancelLine.confirmTpl', { n: qty }) : t('cancelLine.confirm')}
      tone="danger"
      disabled={reason === ''}
      onPress={() => (decision.kind === 'reason' ? cancel() : askPin(true))}
    >
      <View style={styles.body}>
        {divisible && (
          <View style={styles.howMany}>
            <Text style={styles.question}>{t('cancelLine.howMany')}</Text>
            <CountStepper count={qty} min={1} max={line.qty} onChange={setQty} />
            {line.qty > 2 && (
              <SelectChip
                label={t('cancelLine.allTpl', { n: line.qty })}
                selected={qty === line.qty}
                onPress={() => setQty(line.qty)}
              />
            )}
          </View>
        )}
        <CancelReasons reason={reason} onChange={setReason} />
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 24, paddingVertical: 4 },
  howMany: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
  question: { flexGrow: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  keep: { minHeight: 52, minWidth: 120 },
});
