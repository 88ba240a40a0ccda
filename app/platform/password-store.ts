/** Where the password of the last sign-in is remembered: never with the app's other values. */
export interface PasswordStore {
  read(userName: string): Promise<string>;
  /** An empty password forgets the one before. */
  write(userName: string, password: string): Promise<void>;
}

/**
 * The browser's own password manager, where it lets pages ask it; else the password is remembered
 * until the page is closed.
 */
export function browserPasswordStore(): PasswordStore {
  let remembered: { userName: string; password: string } | undefined;
  const manager = 'PasswordCredential' in window ? navigator.credentials : undefined;
  return {
    async read(userName) {
      if (!remembered && manager) {
        const options = { password: true, mediation: 'silent' } as CredentialRequestOptions;
        const found = await manager.get(options).catch(() => null);
        if (found && 'password' in found) {
          remembered ??= { userName: found.id, password: String(found.password) };
        }
      }
      // It may be that of a colleague, who has signed in here or in another window.
      return remembered?.userName === userName ? remembered.password : '';
    },
    async write(userName, password) {
      remembered = { userName, password };
      if (!manager) return;
      if (!password) return void (await manager.preventSilentAccess().catch(() => undefined));
      const data = { id: userName, password };
      const credential: Credential = Reflect.construct(window.PasswordCredential, [data]);
      // The browser may ask the user first; nothing waits for the answer.
      manager.store(credential).catch(() => undefined);
    },
  };
}

declare global {
  interface Window {
    PasswordCredential: new (data: { id: string; password: string }) => Credential;
  }
}
