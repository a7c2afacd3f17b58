/*
 * Exercises the stack of `AppModal` windows as a browser shows it: which sheet is in use, who gets
 * Escape, the focus and the keys, and what happens to open sheets while a guest holds the device.
 * Small components stand in for screens and open sheets by state or by a rerender. `Pad` and
 * `Frame` draw nothing; they write what the stack's hooks tell them into module-level records,
 * which the tests read back by name.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { TextInput, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { Press } from '../Press';
import { AppModal } from './AppModal';
import { appModalKeyboardIsMine, modalsShown, useAppModalEntry, useNoModalAbove } from './appModalStack';
import { holdGuestModals } from './guestScreenHolds';

/**
 * A sheet under another stays in the document and is only `inert`, so the role query alone would
 * list it too.
 */
const inUse = () =>
  screen
    .queryAllByRole('dialog')
    .filter((dialog) => !dialog.inert)
    .map((dialog) => dialog.getAttribute('aria-label'));
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const pressEscape = () => fireEvent.keyDown(document.body, { key: 'Escape' });

function Till() {
  const [open, setOpen] = useState<string[]>([]);
  // `Manager` is drawn before `Pay` but can only be opened from it, so the order in the tree and
  // the order of opening disagree here.
  const sheet = (name: string, next?: string) => (
    <AppModal
      visible={open.includes(name)}
      onRequestClose={() => setOpen(open.filter((each) => each !== name))}
      label={name}
    >
      {next ? <Press label={`to ${next}`} onPress={() => setOpen([...open, next])} /> : null}
    </AppModal>
  );
  return (
    <>
      {sheet('Manager')}
      {sheet('Pay', 'Manager')}
      <Press label="Bayar" onPress={() => setOpen(['Pay'])} />
    </>
  );
}

test('what opened last is on top and the only thing in use, and Escape closes it alone', () => {
  renderInTill(<Till />);
  screen.getByRole('button', { name: 'Bayar' }).focus();
  press('Bayar');
  expect(document.activeElement).toBe(screen.getByRole('dialog', { name: 'Pay' }));

  press('to Manager');
  // Being last in the body puts it above windows with the same `zIndex`, whatever its place in the
  // tree.
  expect(document.body.lastElementChild).toBe(screen.getByRole('dialog', { name: 'Manager' }));
  expect(inUse()).toEqual(['Manager']);
  pressEscape();
  expect(inUse()).toEqual(['Pay']);
  pressEscape();
  expect(inUse()).toEqual([]);
  // The focus is back on the button only after the last sheet has gone; it was taken from there
  // when `Pay` opened.
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Bayar' }));
});

test('a sheet that leads to the next gives the focus back to where it all began', () => {
  const sheets = (open: string) => (
    <>
      <Press label="Bayar" />
      {['Method', 'Amount'].map((name) => (
        <AppModal key={name} visible={open === name} label={name}>
          <Press label={`in ${name}`} />
        </AppModal>
      ))}
    </>
  );
  const { rerender } = renderInTill(sheets(''));
  const start = screen.getByRole('button', { name: 'Bayar' });
  start.focus();
  rerender(sheets('Method'));
  screen.getByRole('button', { name: 'in Method' }).focus();
  // At this moment the focus is on a button inside `Method`, which goes as `Amount` comes. Giving
  // the focus back to that button would lose it, so the second sheet has to fall back on where the
  // first one was opened.
  rerender(sheets('Amount'));
  rerender(sheets(''));
  expect(document.activeElement).toBe(start);
});

test('a sheet that is open inside another one from the start stands above it', () => {
  renderInTill(
    <AppModal visible label="Outer">
      <AppModal visible label="Inner" />
    </AppModal>,
  );
  // Both are visible from the first render, so no press tells which came later; the nested one has
  // to end up in front.
  expect(inUse()).toEqual(['Inner']);
});

test('Escape closes a sheet in whose field someone types', () => {
  const close = vi.fn();
  renderInTill(
    <AppModal visible label="Member" onRequestClose={close}>
      <TextInput aria-label="Name" />
    </AppModal>,
  );
  // The key is sent to the field, not to the body as in `pressEscape`, and has to bubble up from
  // there.
  fireEvent.keyDown(screen.getByLabelText('Name'), { key: 'Escape' });
  expect(close).toHaveBeenCalledOnce();
});

test('a tap in a sheet does not press the row that holds it', () => {
  const onRow = vi.fn();
  renderInTill(
    <Press label="Row" onPress={onRow}>
      <AppModal visible label="Sheet">
        <View testID="text" />
      </AppModal>
    </Press>,
  );
  // Nothing inside the sheet answers this click, so it would travel on through React's tree to
  // `Row`.
  fireEvent.click(screen.getByTestId('text'));
  expect(onRow).not.toHaveBeenCalled();
});

test('while a guest holds the device, staff sheets hide and keep what was typed', () => {
  const screens = (late: boolean) => (
    <>
      <AppModal visible label="Pay">
        <TextInput aria-label="Amount" />
      </AppModal>
      <AppModal visible={late} label="Late" />
      <AppModal visible guestScreen label="Guest" />
    </>
  );
  const { rerender } = renderInTill(screens(false));
  fireEvent.change(screen.getByLabelText('Amount'), { target: { value: '50000' } });
  const visible = () => screen.getAllByRole('dialog').map((dialog) => dialog.getAttribute('aria-label'));

  let release = () => {};
  act(() => {
    release = holdGuestModals();
  });
  // `Late` becomes visible during the hold. It was never mounted, so it waits, while `Pay` was
  // mounted before and stays so, only hidden.
  rerender(screens(true));
  expect([visible(), modalsShown()]).toEqual([['Guest'], 1]);

  act(release);
  // The roles come in document order: `Late` is last because it was mounted only at the release,
  // after the guest's window.
  expect([visible(), modalsShown()]).toEqual([['Pay', 'Guest', 'Late'], 3]);
  // The field is uncontrolled, so its text lives in the DOM element alone; a remount would have
  // emptied it.
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('50000');
});

const keysAreMine: Record<string, () => boolean> = {};

function Pad({ name }: { name: string }) {
  const entry = useAppModalEntry();
  // A function is stored, not its answer, so that the question is put to the stack at the time of
  // asking and not of the render.
  keysAreMine[name] = () => appModalKeyboardIsMine(entry);
  return null;
}

test('keys belong to the modal on top, to the screen when none is open', () => {
  const till = (open: number) => (
    <>
      <Pad name="screen" />
      {['first', 'second'].map((name, index) => (
        <AppModal key={name} visible={open > index}>
          <Pad name={name} />
        </AppModal>
      ))}
    </>
  );
  // Entries stay in the record after their `Pad` is gone. A closed modal is therefore still asked,
  // and has to answer no.
  const owners = () => Object.keys(keysAreMine).filter((name) => keysAreMine[name]?.());
  const { rerender } = renderInTill(till(2));
  expect(owners()).toEqual(['second']);
  rerender(till(1));
  expect(owners()).toEqual(['first']);
  rerender(till(0));
  expect(owners()).toEqual(['screen']);
});

const makesRoom: Record<string, boolean> = {};

/** Like a frame that ends where the keyboard begins. */
function Frame({ name }: { name: string }) {
  // This is the value of the latest render. A frame that isn't rendered again when a modal opens
  // or closes would leave an outdated answer here, so the tests also cover that the hook triggers
  // the render.
  makesRoom[name] = useNoModalAbove();
  return null;
}

test('only the sheet in front makes room for the keyboard, also once a guest has given the device back', () => {
  const till = (isAsking: boolean) => (
    <>
      <Frame name="till" />
      {/* It stands before the sheet that it opens above. */}
      <AppModal visible={isAsking}>
        <Frame name="member" />
      </AppModal>
      <AppModal visible>
        <Frame name="order" />
        <AppModal visible>
          <Frame name="payment" />
        </AppModal>
      </AppModal>
    </>
  );
  const inFront = () => Object.keys(makesRoom).filter((name) => makesRoom[name]);
  const { rerender } = renderInTill(till(false));
  expect(inFront()).toEqual(['payment']);
  rerender(till(true));
  // `member` comes first in the tree but opened last, and the last opened counts.
  expect(inFront()).toEqual(['member']);
  let release = () => {};
  act(() => {
    release = holdGuestModals();
  });
  // The release brings all three sheets back at once. If their order were taken from this return,
  // `member` could end up behind `payment`.
  act(release);
  expect(inFront()).toEqual(['member']);
});

function LatteSheet({ order }: { order: (dish: string) => void }) {
  const [isOpen, setOpen] = useState(false);
  // Orders and closes in one press, so `Donat` is within reach again for the very next tap.
  const add = () => {
    order('Latte');
    setOpen(false);
  };
  return (
    <>
      <Press label="Latte" onPress={() => setOpen(true)} />
      <Press label="Donat" onPress={() => order('Donat')} />
      <AppModal visible={isOpen} label="Latte">
        <Press label="Tambah" onPress={add} />
      </AppModal>
    </>
  );
}

test('the second of two quick presses of one place does nothing where a sheet has come or gone', () => {
  const order = vi.fn();
  renderInTill(<LatteSheet order={order} />);
  const ordered = () => order.mock.calls.flat();
  // Unlike `press`, this gives the click a position and the `detail` of a single pointer click,
  // since the distance between two taps matters here.
  const tap = (name: string, clientX: number) =>
    fireEvent.click(screen.getByRole('button', { name }), { detail: 1, clientX, clientY: 560 });
  // The sheet opens between these two taps, which are 5 pixels apart, so the second is dropped and
  // nothing is ordered.
  tap('Latte', 640);
  tap('Tambah', 645);
  expect(ordered()).toEqual([]);
  // Whoever presses once more means it.
  tap('Tambah', 645);
  // The tap before this one ordered the latte and closed the sheet. This one lands 5 pixels away
  // on what lay behind it and is dropped; its repeat below counts.
  tap('Donat', 650);
  expect(ordered()).toEqual(['Latte']);
  tap('Donat', 650);
  expect(ordered()).toEqual(['Latte', 'Donat']);

  // A quick hand goes on elsewhere.
  tap('Latte', 640);
  // 260 pixels from the tap before, and the next is 700 away: far enough for both to count at
  // once, although the sheet has just come and gone.
  tap('Tambah', 900);
  tap('Donat', 200);
  expect(ordered()).toEqual(['Latte', 'Donat', 'Latte', 'Donat']);
});
