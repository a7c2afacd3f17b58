import { type Ref, useCallback, useEffect, useRef } from 'react';
import { Keyboard, ScrollView, type ScrollViewProps } from 'react-native';
import { revealFocusedField } from './revealFocusedField';

/** The keyboard sends several events while it grows. */
const SETTLED_MS = 150;

/** A scroll view that keeps the field being typed into above the keyboard; its buttons answer while it is up. */
export function KeyboardScrollView({ ref, onLayout, ...props }: ScrollViewProps & { ref?: Ref<ScrollView> }) {
  const scrollView = useRef<ScrollView>(null);
  const reveal = useCallback(() => {
    if (scrollView.current) revealFocusedField(scrollView.current);
  }, []);

  useEffect(() => {
    let settled: ReturnType<typeof setTimeout> | undefined;
    const shown = Keyboard.addListener('keyboardDidShow', () => {
      clearTimeout(settled);
      settled = setTimeout(reveal, SETTLED_MS);
    });
    return () => {
      clearTimeout(settled);
      shown.remove();
    };
  }, [reveal]);

  const keep = useCallback(
    (view: ScrollView | null) => {
      scrollView.current = view;
      if (typeof ref === 'function') return ref(view);
      if (ref) ref.current = view;
    },
    [ref],
  );

  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      {...props}
      ref={keep}
      onLayout={(event) => {
        // A browser tells of its keyboard only by a smaller window.
        reveal();
        onLayout?.(event);
      }}
    />
  );
}
