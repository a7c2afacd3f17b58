import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { PrimaryCta, type PrimaryCtaProps } from '../controls/PrimaryCta';
import type { IconComponent } from '../icons/I';
import { ModalSheet, type ModalSheetProps } from './ModalSheet';

/** A sheet with its main button at the foot. While that is busy, nobody leaves. */
export function ButtonSheet({
  open = true,
  onClose,
  beside,
  testID,
  tone,
  buttonIcon,
  label,
  amount,
  disabled,
  inactive,
  busy,
  onPress,
  ...sheet
}: Omit<ModalSheetProps, 'open' | 'footer'> &
  Pick<
    PrimaryCtaProps,
    'testID' | 'tone' | 'label' | 'amount' | 'disabled' | 'inactive' | 'busy' | 'onPress'
  > & {
    open?: boolean;
    /** Another button, before the main one. */
    beside?: ReactNode;
    buttonIcon?: IconComponent;
  }) {
  const button = { testID, tone, icon: buttonIcon, label, amount, disabled, inactive, busy, onPress };
  return (
    <ModalSheet
      {...sheet}
      open={open}
      onClose={busy ? undefined : onClose}
      footer={
        <>
          {beside}
          <PrimaryCta {...button} style={styles.button} />
        </>
      }
    />
  );
}

const styles = StyleSheet.create({ button: { flex: 1 } });
