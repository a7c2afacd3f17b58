/*
 * Builds the footer of a `ModalSheet` from the props of a `PrimaryCta` and passes the remaining
 * props on to the sheet. `busy` goes to the button and also withholds both ways out.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { PrimaryCta, type PrimaryCtaProps } from '../controls/PrimaryCta';
import type { IconComponent } from '../icons/I';
import { ModalSheet, type ModalSheetProps } from './ModalSheet';

/** A sheet with its main button at the foot. While that is busy, nobody leaves. */
export function ButtonSheet({
  onClose,
  onBack,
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
}: Omit<ModalSheetProps, 'footer'> &
  Pick<
    PrimaryCtaProps,
    'testID' | 'tone' | 'label' | 'amount' | 'disabled' | 'inactive' | 'busy' | 'onPress'
  > & {
    /** Another button, before the main one. */
    beside?: ReactNode;
    /**
     * Named apart from the sheet's own `icon`, which goes to the header with the other sheet
     * props.
     */
    buttonIcon?: IconComponent;
  }) {
  const button = { testID, tone, icon: buttonIcon, label, amount, disabled, inactive, busy, onPress };
  return (
    <ModalSheet
      {...sheet}
      onClose={busy ? undefined : onClose}
      onBack={busy ? undefined : onBack}
      footer={
        <>
          {beside}
          <PrimaryCta {...button} style={styles.button} />
        </>
      }
    />
  );
}

/**
 * Lets the main button take the width that `beside` leaves in the row.
 */
const styles = StyleSheet.create({ button: { flex: 1 } });
