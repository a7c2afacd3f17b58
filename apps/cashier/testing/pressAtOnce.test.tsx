import { fireEvent, render, screen } from '@testing-library/react';
import { useEffect, useLayoutEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { Press } from '../kit/Press';

/** What an answer shows is drawn anew a moment later, such as tiles of which there is one less. */
function Answered({ onPress }: { onPress: () => void }) {
  const [drawing, setDrawing] = useState(0);
  useEffect(() => void setTimeout(() => setDrawing(1)), []);
  useLayoutEffect(() => {
    if (drawing === 1) setTimeout(() => flushSync(() => setDrawing(2)));
  }, [drawing]);
  return drawing > 0 ? <Press key={drawing} label="Bayar" onPress={onPress} /> : null;
}

test('what a test has found can be pressed', async () => {
  const onPress = vi.fn();
  render(<Answered onPress={onPress} />);
  fireEvent.click(await screen.findByRole('button'));
  expect(onPress).toHaveBeenCalledOnce();
});
