import { useMemo, useRef } from 'react';

interface Focusable {
  focus: () => void;
}

export interface FieldChainOptions {
  onLastSubmit?: () => void;
  /** Whether the last field may submit the form. Without it, its "done" only puts the keyboard away. */
  safeSubmit?: boolean;
}

/** Lets the return key walk through the text fields of a form. */
export function useFieldChain(count: number, options: FieldChainOptions = {}) {
  const latest = useRef(options);
  latest.current = options;

  return useMemo(() => {
    const fields: (Focusable | null)[] = [];

    const links = Array.from({ length: count }, (_, index) => {
      const isLast = index === count - 1;
      return {
        slot: (field: Focusable | null) => {
          fields[index] = field;
        },
        keys: {
          returnKeyType: isLast ? 'done' : 'next',
          onSubmitEditing() {
            const next = fields.find((field, at) => at > index && field);
            const { safeSubmit, onLastSubmit } = latest.current;
            if (next) next.focus();
            else if (safeSubmit) onLastSubmit?.();
          },
        } as const,
        submitBehavior: isLast ? ('blurAndSubmit' as const) : ('submit' as const),
      };
    });
    const inputs = links.map(({ slot, keys, submitBehavior }) => ({ ...keys, submitBehavior, ref: slot }));
    const wrapped = links.map(({ slot, keys }) => ({ ...keys, inputRef: slot }));

    return {
      /** For a plain text field. */
      input: (index: number) => inputs[index],
      /** For a field of the form kit, which hands the reference on to its inner input. */
      wrapped: (index: number) => wrapped[index],
      focus: (index: number) => fields[index]?.focus(),
    };
  }, [count]);
}
