import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I, type IconComponent } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { ManagerPinBlock, type ManagerPinBlockProps } from './ManagerPinBlock';
import { type ManagerApproval, type ManagerPinOptions, useManagerPin } from './useManagerPin';
import { PIN_REFUSED_KEY } from './useManagerPinExchange';

type BlockTexts = Pick<
  ManagerPinBlockProps,
  | 'reasonChips'
  | 'reasonLabel'
  | 'managerLabel'
  | 'pinLabel'
  | 'noManagersText'
  | 'hint'
  | 'lead'
  | 'summary'
  | 'hideManagers'
  | 'children'
>;

export interface ManagerPinSheetProps extends ManagerPinOptions, BlockTexts {
  open: boolean;
  /** Does what was approved. When it fails, the sheet says why and stays. */
  onAccepted: (approval: ManagerApproval) => unknown;
  onCancel: () => void;
  title?: string;
  subtitle?: string;
  icon?: IconComponent;
  confirmLabel?: string;
  /** On the button while the approval and what follows it are under way. */
  busyLabel?: string;
  cancelLabel?: string;
  /** The caller itself is at work. */
  busy?: boolean;
  danger?: boolean;
  /** The last digit agrees: there is nothing to look at but what the title says. */
  endsWithPin?: boolean;
  /** Drawn above the card in the same window. */
  overlay?: ReactNode;
}

/** Asks a manager for an approval on the spot; nobody is signed out for it. */
export const ManagerPinSheet = ({ open, ...sheet }: ManagerPinSheetProps) =>
  open ? <OpenSheet {...sheet} /> : null;

const COLUMNS_FROM = 900;

function OpenSheet(props: Omit<ManagerPinSheetProps, 'open'>) {
  const t = useT();
  const { width } = useWindowDimensions();
  const says = [props.summary, props.lead, props.reasonChips?.length, props.children].some(Boolean);
  // With nothing beside the keys, half of the card would stay empty.
  // On a phone that lies on its side: nothing may stand between the keys and the window's edges.
  const low = useIsSideways();
  const columns = (width >= COLUMNS_FROM || low) && (!props.hideManagers || says);
  const pin = useManagerPin(props);
  const busy = pin.state.busy || props.busy === true;

  async function submit() {
    if (busy) return;
    const approval = await pin.run();
    if (!approval) return;
    try {
      await props.onAccepted(approval);
      pin.finish();
    } catch (failure) {
      pin.fail(translateApiError(failure, t, props.fallbackKey ?? PIN_REFUSED_KEY));
    }
  }

  const isTyped = (props.endsWithPin === true || low) && pin.ready;
  const agree = useEffectEvent(submit);
  useEffect(() => {
    if (isTyped) void agree();
  }, [isTyped]);

  const confirm = props.confirmLabel ?? t('approval.confirm');
  // One below the other, they would push the keys out of sight.
  const crowded = !columns && Boolean(props.summary || props.reasonChips?.length);
  return (
    <ModalSheet
      onClose={busy ? undefined : props.onCancel}
      title={props.title ?? t('rental.pin.title')}
      subtitle={props.subtitle}
      subtitleLines={3}
      icon={props.icon ?? I.Lock}
      width={columns ? 760 : 480}
      maxHeightPct={low ? 1 : crowded ? 0.94 : undefined}
      overlay={props.overlay}
      footer={
        low ? undefined : (
          <>
            <GhostButton
              disabled={busy}
              onPress={props.onCancel}
              style={columns ? styles.cancel : styles.half}
            >
              {props.cancelLabel ?? t('common.cancel')}
            </GhostButton>
            <PrimaryCta
              label={busy ? (props.busyLabel ?? confirm) : confirm}
              tone={props.danger ? 'danger' : 'brand'}
              busy={busy}
              disabled={!busy && (!pin.ready || props.managers.length === 0)}
              onPress={submit}
              style={columns ? styles.wide : styles.most}
            />
          </>
        )
      }
    >
      <ManagerPinBlock {...props} pin={pin} columns={columns} compact={crowded} low={low} onEnter={submit} />
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  cancel: { minWidth: 120 },
  half: { flex: 1 },
  most: { flex: 2 },
  wide: { minWidth: 200 },
});
