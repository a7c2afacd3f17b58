/*
 * Checks the translate button inside a small form with one English and one Chinese field, with the
 * sending of requests mocked. `Form` keeps the texts in state, so a translation that the button
 * sets shows up in the inputs, where `filled` reads them in the order EN, ZH. Each test starts
 * from a server that answers both languages, and changes that answer where it needs another.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiError } from '../../api/http/apiError';
import { apiSend } from '../../api/http/client';
import { renderInTill } from '../../testing/renderInTill';
import { AutoTranslateButton } from './AutoTranslateButton';

vi.mock('../../api/http/client');
const server = vi.mocked(apiSend);

/**
 * An error as the client throws it, with the code in its body, from which the message is chosen.
 */
const refusal = (status: number, error: string) =>
  new ApiError(`api /v1/translate: ${status} [${error}]`, status, { error });

function Form({ source = 'Kopi', chinese = '', force = false }) {
  const [en, setEn] = useState('');
  const [zh, setZh] = useState(chinese);
  return (
    <>
      <input aria-label="EN" value={en} onChange={(event) => setEn(event.target.value)} />
      <input aria-label="ZH" value={zh} onChange={(event) => setZh(event.target.value)} />
      <AutoTranslateButton
        source={source}
        forceOverwrite={force}
        targets={[
          { lang: 'en-US', value: en, setValue: setEn },
          { lang: 'zh-CN', value: zh, setValue: setZh },
        ]}
      />
    </>
  );
}

const button = () => screen.getByRole('button', { name: 'Terjemahkan otomatis' });
const filled = () => screen.getAllByRole<HTMLInputElement>('textbox').map((field) => field.value);

// The reset also forgets earlier calls, so `lastCall` belongs to the running test.
beforeEach(() =>
  server.mockReset().mockResolvedValue({ translations: { 'en-US': 'Coffee', 'zh-CN': '咖啡' } }),
);

test('fills what is empty when the answer comes, not what was typed meanwhile', async () => {
  renderInTill(<Form />);
  // Replaced as soon as the promise is made; calling it later is the moment the server answers.
  let answer = (_body: unknown) => {};
  server.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  fireEvent.click(button());
  // Typed while the request is under way, so the button must look at the field again when the
  // answer comes.
  fireEvent.change(screen.getByLabelText('ZH'), { target: { value: '黑咖啡' } });
  await act(async () => answer({ translations: { 'en-US': 'Coffee', 'zh-CN': '咖啡' } }));
  expect(filled()).toEqual(['Coffee', '黑咖啡']);
  expect(server.mock.lastCall![2]).toEqual({
    text: 'Kopi',
    from: 'id-ID',
    to: ['en-US', 'zh-CN'],
  });
});

test('replaces filled fields only when told to, and keeps those without a translation', async () => {
  server.mockResolvedValue({ translations: { 'en-US': 'Coffee' } });
  renderInTill(<Form chinese="咖啡" force />);
  await act(async () => fireEvent.click(button()));
  // With EN filled by the first click, the second goes through because of `force`; ZH has no
  // translation in the answer and keeps its text.
  await act(async () => fireEvent.click(button()));
  expect(filled()).toEqual(['Coffee', '咖啡']);
});

test('has nothing to do without a source', () => {
  // Blanks count as no source.
  renderInTill(<Form source="  " />);
  expect(button().getAttribute('aria-disabled')).toBe('true');
});

test('tells why it failed until the next try', async () => {
  renderInTill(<Form />);
  // Refuses once; the next click gets the answer set before each test.
  server.mockRejectedValueOnce(refusal(429, 'rate_limited'));
  await act(async () => fireEvent.click(button()));
  expect(screen.getByRole('alert').textContent).toMatch(/Tunggu sebentar/);
  // The alert goes because a new run clears the error first.
  await act(async () => fireEvent.click(button()));
  expect(screen.queryByRole('alert')).toBeNull();
});
