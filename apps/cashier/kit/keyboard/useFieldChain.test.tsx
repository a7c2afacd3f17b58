import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { TextInput } from '../text/TextInput';
import { type FieldChainOptions, useFieldChain } from './useFieldChain';

function Form({ shown, ...options }: FieldChainOptions & { shown: number[] }) {
  const chain = useFieldChain(3, options);
  return shown.map((index) => <TextInput key={index} aria-label={`${index}`} {...chain.input(index)} />);
}

const enter = (name: string) => fireEvent.keyDown(screen.getByLabelText(name), { key: 'Enter' });

test('the return key skips fields that are not there, and submits after the last only when that is safe', () => {
  const onLastSubmit = vi.fn();
  const { rerender } = render(<Form shown={[0, 2]} onLastSubmit={onLastSubmit} />);
  screen.getByLabelText('0').focus();
  enter('0');
  expect(document.activeElement).toBe(screen.getByLabelText('2'));
  enter('2');
  expect(onLastSubmit).not.toHaveBeenCalled();

  rerender(<Form shown={[0, 2]} onLastSubmit={onLastSubmit} safeSubmit />);
  screen.getByLabelText('2').focus();
  enter('2');
  expect(onLastSubmit).toHaveBeenCalledOnce();
});
