import { fireEvent, screen } from '@testing-library/react';

/**
 * What becomes of the code on the screen, at which the till looks at once. It also looks by itself, and may be quicker than
 * whoever searches for the button only afterwards.
 */
export async function decideCode(decide: () => unknown): Promise<void> {
  const look = await screen.findByRole('button', { name: 'Cek sekarang' });
  await decide();
  fireEvent.click(look);
}
