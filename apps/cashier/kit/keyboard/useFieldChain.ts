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

    function submit(index: number) {
      const next = fields.find((field, at) => at > index && field);
      const { safeSubmit, onLastSubmit } = latest.current;
      if (next) next.focus();
      else if (safeSubmit) onLastSubmit?.();
    }

    const links = Array.from({ length: count }, (_, index) => {
      const isLast = index === count - 1;
      const keys = {
        returnKeyType: isLast ? ('done' as const) : ('next' as const),
        onSubmitEditing: () => submit(index),
      };
      const slot = (field: Focusable | null) => {
        fields[index] = field;
      };
      return {
        input: {
          ...keys,
          submitBehavior: isLast ? ('blurAndSubmit' as const) : ('submit' as const),
          ref: slot,
        },
        wrapped: { ...keys, inputRef: slot },
      };
    });

    return {
      /** For a plain text field. */
      input: (index: number) => links[index]?.input,
      /** For a field of the form kit, which hands the reference on to its inner input. */
      wrapped: (index: number) => links[index]?.wrapped,
      focus: (index: number) => fields[index]?.focus(),
    };
  }, [count]);
}
