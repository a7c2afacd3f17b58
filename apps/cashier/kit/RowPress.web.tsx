import { type KeyboardEvent, type MouseEvent, type PointerEvent, useLayoutEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { createLooks } from './looks';
import { releaseFocus } from './releaseFocus';
import type { RowPressProps } from './rowPressProps';
import { isStrayPress } from './strayPress';

const LONG_PRESS_MS = 500;
/** A finger is never quite still. */
const STILL_PX = 10;

const buttonLook = createLooks((style) => ({ ...BUTTON, ...StyleSheet.flatten(style) }));

/**
 * As the browser's own button, which needs no drawing when it is pressed: the page's style sheet shows that. What is
 * under the finger answers as `Press` does.
 */
export function RowPress({
  onPress,
  onLongPress,
  disabled,
  label,
  hint,
  style,
  shrinks,
  about,
  ...props
}: RowPressProps) {
  const button = useRef<HTMLButtonElement>(null);
  const held = useRef<{ timer?: ReturnType<typeof setTimeout>; x: number; y: number; isOver: boolean }>(null);
  const look = buttonLook(style);
  const letGo = () => clearTimeout(held.current?.timer);
  // biome-ignore lint/correctness/useExhaustiveDependencies: nobody who pressed or reached what was here before means this.
  useLayoutEffect(() => {
    letGo();
    if (held.current) held.current.isOver = true;
    button.current?.blur();
  }, [about]);
  const hold = (event: PointerEvent) => {
    letGo();
    held.current = { x: event.clientX, y: event.clientY, isOver: false };
    if (!onLongPress || event.button !== 0) return;
    held.current.timer = setTimeout(() => {
      if (!button.current) return;
      if (held.current) held.current.isOver = true;
      if (!props.isLifted) releaseFocus();
      onLongPress();
    }, LONG_PRESS_MS);
  };
  const move = ({ clientX, clientY }: PointerEvent) => {
    const { x, y } = held.current ?? { x: clientX, y: clientY };
    if (Math.hypot(clientX - x, clientY - y) > STILL_PX) letGo();
  };
  const click = (event: MouseEvent) => {
    event.stopPropagation();
    // A key's click counts no taps.
    const isTap = event.detail > 0;
    if ((isTap && held.current?.isOver) || event.altKey || isStrayPress(event.nativeEvent)) return;
    if (isTap) releaseFocus();
    onPress?.();
  };
  return (
    <button
      ref={button}
      type="button"
      data-testid={props.testID}
      // biome-ignore lint/a11y/noRedundantRoles: as all other buttons have it
      role="button"
      aria-label={label}
      aria-description={hint}
      aria-disabled={disabled || undefined}
      disabled={disabled}
      tabIndex={disabled ? -1 : 0}
      className={`${look.className} ${shrinks ? 'press-shrinks' : 'press-fades'}`}
      style={look.style}
      onClick={click}
      onKeyDown={keepOwnKeys}
      {...(onLongPress && {
        onPointerDown: hold,
        onPointerMove: move,
        onPointerUp: letGo,
        onPointerCancel: letGo,
        onPointerLeave: letGo,
        onContextMenu: keepMenuClosed,
      })}
    >
      {props.children}
    </button>
  );
}

/** They press this button and nothing else. */
function keepOwnKeys(event: KeyboardEvent): void {
  if (event.key === 'Enter' || event.key === ' ') event.stopPropagation();
}

/** A browser opens its menu where a finger rests; a mouse may ask for it. */
function keepMenuClosed(event: MouseEvent): void {
  if ((event.nativeEvent as globalThis.PointerEvent).pointerType === 'mouse') return;
  event.preventDefault();
  event.stopPropagation();
}

const BUTTON = {
  position: 'relative',
  boxSizing: 'border-box',
  borderWidth: 0,
  borderStyle: 'solid',
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'stretch',
  flexShrink: 0,
  minWidth: 0,
  minHeight: 0,
  margin: 0,
  padding: 0,
  backgroundColor: 'transparent',
  cursor: 'pointer',
  touchAction: 'manipulation',
} as const;
