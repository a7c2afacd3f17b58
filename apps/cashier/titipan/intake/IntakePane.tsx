import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getCart, useCart } from '../../cart/cartStore';
import type { DropOff } from '../../cart/serviceCart';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { useAttempt } from '../../kit/load/useAttempt';
import { ModalWindow } from '../../kit/modal/ModalWindow';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { useStore } from '../../platform/createStore';
import { useHasPrinter } from '../../printer/useHasPrinter';
import { IntakeHead } from './IntakeHead';
import { IntakeSheets } from './IntakeSheets';
import { ReadyPart } from './ReadyPart';
import { SavedPane } from './SavedPane';
import { SumPart } from './SumPart';
import { saveDropOff, savedDropOff } from './saveDropOff';
import { type Intake as IntakeFacts, type IntakeSheet, useIntake } from './useIntake';
import { WhoPart } from './WhoPart';

/** In the place of the ticket: who leaves something here, when it is ready, and when they pay. */
export function IntakePane(props: {
  width: number;
  /** The order's lines, as the till draws them. */
  lines: ReactNode;
  /** Gives something off the total. */
  discount?: ReactNode;
  /** Whether the order may go with what is taken off it, after somebody's word if need be. */
  mayLeave?: () => Promise<boolean>;
  /** The owner may have changed taxes or limits, which the next press has to know. */
  onRefused?: () => Promise<void>;
  /** Opens the list of members. */
  onMember: () => void;
  onClear: () => void;
  /** Puts the whole intake aside, while somebody else is served. */
  onHold: () => void;
  /** Where it lies over the menu. */
  onClose?: (() => void) | undefined;
}) {
  const saved = useStore(savedDropOff);
  const isEmpty = useCart(({ order }) => order.length === 0);
  const dropOff = useCart((cart) => cart.dropOff);
  // The next customer's first tap takes its place.
  useEffect(() => {
    if (!isEmpty) savedDropOff.set(null);
  }, [isEmpty]);
  return (
    <View testID="intake-pane" style={[styles.pane, { width: props.width }]}>
      {saved && isEmpty && !props.onClose ? (
        <SavedPane key={saved.row.order_id} saved={saved} />
      ) : (
        dropOff && <Intake {...props} dropOff={dropOff} />
      )}
    </View>
  );
}

function Intake({ dropOff, ...props }: Parameters<typeof IntakePane>[0] & { dropOff: DropOff }) {
  const t = useT();
  const { mayLeave, onRefused, onClose } = props;
  const intake = useIntake(dropOff);
  const hasPrinter = useHasPrinter();
  // On a small phone, whoever types a name has to reach the button below it.
  const isHeadless = useIsCramped() && onClose !== undefined;
  const { hasLines, missing, due } = intake;
  const [sheet, open] = useState<IntakeSheet | null>(null);
  const nameInput = useRef<TextInputHandle>(null);
  const refInput = useRef<TextInputHandle>(null);
  const { busy, attempt } = useAttempt({ failedKey: 'titipanHandover.failed', inToast: true });

  const save = () => {
    if (missing === 'name') return nameInput.current?.focus();
    if (missing === 'ref') return refInput.current?.focus();
    return intake.early ? open('early') : void takeIn();
  };
  const takeIn = async () => {
    const { outlet, settings, scope, readyAt } = intake;
    if (!scope || (mayLeave && !(await mayLeave()))) return;
    await attempt(async () => {
      try {
        await saveDropOff(getCart(), { outlet, settings, scope, readyAt, due });
      } catch (refusal) {
        await onRefused?.();
        throw refusal;
      }
      onClose?.();
    });
  };

  return (
    <>
      {!isHeadless && (
        <IntakeHead
          intake={intake}
          onNotes={() => open('notes')}
          onHold={props.onHold}
          onClear={props.onClear}
          onClose={onClose}
        />
      )}
      <WhoPart intake={intake} onMember={props.onMember} nameInput={nameInput} refInput={refInput} />
      <View style={styles.lines}>{props.lines}</View>
      <View style={styles.foot}>
        <ReadyPart intake={intake} onChoose={() => open('ready')} />
        <SumPart intake={intake} onDeposit={() => open('deposit')} discount={props.discount} />
        <PrimaryCta
          testID="intake-save"
          label={t(...nextStep(intake, hasPrinter))}
          {...(hasLines && !missing && due > 0 && { amount: due })}
          disabled={!hasLines}
          inactive={missing !== null}
          busy={busy}
          onPress={save}
        />
      </View>
      {busy && (
        // What is tapped until the answer would stand on this order, and not be taken in with it.
        <ModalWindow shown label={t('draftBar.saving')} onRequestClose={stay}>
          <View style={styles.cover} />
        </ModalWindow>
      )}
      <IntakeSheets intake={intake} sheet={sheet} onOpen={open} onTakeIn={() => void takeIn()} />
    </>
  );
}

/** What the button does, or what is missing before it can. */
function nextStep(intake: IntakeFacts, hasPrinter: boolean): [key: string, about?: { ref: string }] {
  const { hasLines, missing, ref, dropOff, due, total } = intake;
  if (!hasLines) return ['titipanForm.noLines'];
  if (missing === 'name') return ['titipanForm.nameFirst'];
  if (missing === 'ref') return ['titipanForm.refFirst', { ref: ref.name }];
  if (dropOff.pay === 'deposit' && due > 0 && due < total) return ['titipanForm.takeDeposit'];
  if (due > 0) return ['titipanHandover.pay'];
  return [hasPrinter ? 'titipanForm.save' : 'common.save'];
}

const stay = () => undefined;

const styles = StyleSheet.create({
  cover: { flex: 1 },
  pane: { flexShrink: 0, minHeight: 0, height: '100%', paddingHorizontal: 16, paddingBottom: 12 },
  lines: { flex: 1, minHeight: 0, marginHorizontal: -16 },
  foot: { gap: 8, paddingTop: 8 },
});
