import { userStorage } from '../../data/session/user-storage';

export interface RememberedUser {
  readonly userName: string;
  readonly contactName: string;
  /** What the server remembers of the person, by name. */
  readonly cookies: readonly string[];
}

/** Whoever signed in last since the browser was opened: pairs such as "USERNAME=ANN", the last of a name counts. */
export function rememberedUser(text = userStorage.readCookie()): RememberedUser | null {
  const parts = text.split(';').map((part) => {
    const [name = '', ...value] = part.split('=');
    return { name, value: value.join('=') };
  });
  if (parts.length < 2) return null;
  const isContact = ({ name }: { name: string }) => name.includes('CONTACT_NAME');
  return {
    contactName: parts.findLast(isContact)?.value ?? '',
    userName: parts.findLast((part) => !isContact(part) && part.name.includes('USERNAME'))?.value ?? '',
    cookies: parts.map(({ name }) => name.trim()),
  };
}
