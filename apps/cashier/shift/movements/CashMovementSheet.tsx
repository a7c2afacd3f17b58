/*
 * Lets a cashier record cash that goes into or out of the drawer beside the sales, or an opening
 * without a sale. useCashMovement holds the form and saves it; this code lays it out and decides
 * where errors appear and where the tray scrolls. The tray asks what the money is for, the paper
 * beside it takes the amount, and one button serves both layouts. Picking a purpose or missing
 * something moves the tray to the question, as the keys may cover it.
 */
import type { TillMovementType } from '@meradin/wire/shift/tillMovements';
import { useCallback, useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useRevealInScroll } from '../../kit/keyboard/useRevealInScroll';
import { LargeSheet } from '../../kit/modal/LargeSheet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { CloseColumns } from '../close/CloseColumns';
import { useCloseSize } from '../close/closeSize';
import { NoteRow } from '../NoteRow';
import { useDrawerLack } from '../running/useDrawerLack';
import { AmountEntry } from './AmountEntry';
import { MOVEMENT_KINDS } from './movementKinds';
import type { DrawerForm } from './openDrawerSheet';
import { keptPartInSight } from './people/KeptAdvancePart';
import { useCashMovement } from './useCashMovement';
import { WhatFor } from './WhatFor';

interface SheetProps {
  opened: DrawerForm;
  type: TillMovementType;
  shift: Shift;
  onClose: () => void;
}

/** Cash that moves beside the sales: how much, and what for. */
export function CashMovementSheet({ opened, type, shift, onClose }: SheetProps) {
  const t = useT();
  const size = useCloseSize();
  const form = useCashMovement(opened, type, shift, onClose);
  const { amount, dueTiles, purpose, isBusy, save } = form;
  const kind = MOVEMENT_KINDS[type];
  // What is being saved is missing from the drawer already.
  const lack = useDrawerLack(shift, type === 'pay_in' || isBusy ? 0 : amount);
  // Without a handler the sheet can't be closed while saving is under way.
  const leave = isBusy ? undefined : onClose;
  // An error on a form that isn't ready means that something is still to be filled in. It replaces
  // the label above the amount; an error on a complete form gets a note of its own.
  const lacksSomething = form.error !== null && !form.isReady;
  // The part of a kept advance goes before the chosen category as the place to bring into sight;
  // null stands for neither.
  const { scrollView: tray, ...reveal } = useRevealInScroll(
    keptPartInSight(form.keptAdvance) ?? purpose?.category_id ?? null,
    true,
    'y',
  );
  // Where the question begins in the tray, as last measured. A ref will do, since nothing drawn
  // depends on it.
  const question = useRef(0);
  // On a phone the pad leaves little room for what has to be chosen next.
  const showQuestion = useCallback(
    () => tray.current?.scrollTo({ y: question.current, animated: true }),
    [tray],
  );
  // Whose it is, to where or which bill stands below the kind, where what is due would leave it behind the keys.
  const wants = purpose?.kind === 'expense' ? undefined : purpose?.kind;
  // Runs when the lack begins or the kind of purpose changes, not with each digit, so the tray
  // doesn't jump while an amount is typed.
  useEffect(() => {
    if (lacksSomething || wants) showQuestion();
  }, [lacksSomething, wants, showQuestion]);
  const texts = { title: t(kind.titleKey), subtitle: t(kind.aboutKey) };
  // An amount of 0 is left off the button. Below the label, the text about a kept advance takes
  // precedence over the hint on what is due.
  const confirm = (
    <PrimaryCta
      testID="save-movement"
      label={t(kind.saveKey)}
      amount={amount || undefined}
      sub={form.keptAdvance.fullText(amount) || (dueTiles.meant && t('pg.due.meant')) || undefined}
      inactive={!form.isReady}
      busy={isBusy}
      onPress={save}
      style={styles.fill}
    />
  );

  // No money moves here, so there is no pad, and any error goes below the question. This return
  // has to stay below all hooks, as React needs them in the same order on every render.
  if (type === 'no_sale') {
    return (
      <ModalSheet onClose={leave} {...texts} icon={kind.icon} footer={confirm}>
        <WhatFor form={form} type={type} />
        <Failure text={form.error} />
      </ModalSheet>
    );
  }
  return (
    <LargeSheet label={texts.title} onClose={leave}>
      <CloseColumns
        size={size}
        {...texts}
        onClose={leave}
        isLong={dueTiles.dues.length > 0}
        scrollProps={reveal.scrollProps}
        tray={
          <View style={styles.parts}>
            <WhatFor
              form={form}
              type={type}
              onPlace={({ nativeEvent }) => {
                // Stored before scrolling, because showQuestion reads it. Until the first layout
                // it is 0, so the effect above may have scrolled to the top; this call makes up
                // for that.
                question.current = nativeEvent.layout.y;
                if (form.asksCategory || wants) showQuestion();
              }}
              placeOf={reveal.itemProps}
            />
          </View>
        }
        paper={
          <View style={styles.paper}>
            <Failure text={lacksSomething ? null : form.error} />
            <AmountEntry
              // Once a bill is chosen, the next digit begins another amount.
              key={purpose?.supplier_invoice_id}
              label={form.keptAdvance.paidText ?? t('till.amount')}
              warning={lacksSomething ? form.error : lack}
              {...form.amountEntry}
              onEnter={save}
              keyHeight={size.keyHeight}
              room={size.room}
              disabled={isBusy}
            />
          </View>
        }
        foot={confirm}
      />
    </LargeSheet>
  );
}

/**
 * Takes null for no error, so that callers needn't check first.
 */
function Failure({ text }: { text: string | null }) {
  const theme = useThemeOnly();
  return text ? <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={text} alert /> : null;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  parts: { paddingHorizontal: 8, paddingTop: 8 },
  paper: { gap: 10 },
});
