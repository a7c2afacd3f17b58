// Who comes, asked for whatever guests want from home. It is drawn anew after an answer, so what was typed lives here.
import { button, field, make } from './kit.js';
import { keep, read, text } from './phone.js';

const CONTACT_KEY = 'meradin.contact';
export const contact = { name: '', phone: '', ...read(CONTACT_KEY) };

function contactInput(name, more) {
  const input = make('input', { name, value: contact[name], ...more });
  input.oninput = () => {
    contact[name] = input.value;
  };
  return input;
}

/** Their name and number, and a button that sends once both are there. While it is unsure what has arrived, all stays as it was. */
export function contactPart(label, send, { isSending, isUnsure }) {
  const name = contactInput('name', { type: 'text', maxLength: 40, autocomplete: 'name' });
  const phone = contactInput('phone', {
    type: 'tel',
    maxLength: 20,
    autocomplete: 'tel',
    placeholder: '0812 …',
  });
  for (const input of [name, phone]) input.disabled = isUnsure;
  const onclick = () => {
    const missing = [name, phone].find(({ value }) => value.trim() === '');
    if (missing) return missing.focus();
    keep(CONTACT_KEY, contact);
    void send();
  };
  const says = isSending ? text.sending : isUnsure ? text.again : label;
  return {
    fields: [field(text.name, name), field(text.phone, phone, text.phoneWhy)],
    press: button({ className: 'main', disabled: isSending, onclick }, says),
  };
}
