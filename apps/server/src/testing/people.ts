import type { TestServer } from './startTestServer.ts';

/** The digits of the last message to a number or an address. */
export const codeSentTo = ({ inbox }: TestServer, to: string): string =>
  /\b\d{6}\b/.exec(inbox.list(to)[0]!.text)![0];

/** The link of the last message. */
export const linkSentTo = ({ inbox }: TestServer, to: string): string =>
  /http\S+/.exec(inbox.list(to)[0]!.text)![0];

/** What a browser does with the form of a page; gives the next page. */
export async function submitForm(url: string, fields: Record<string, string>): Promise<string> {
  const body = new FormData();
  for (const [name, value] of Object.entries(fields)) body.set(name, value);
  return (await fetch(url, { method: 'POST', body })).text();
}
