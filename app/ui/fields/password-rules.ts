/** The three rules for a new password, and whether a text keeps them. */
export function passwordRules(password: string) {
  return {
    length: /^.{8,}$/.test(password),
    letterCase: /[A-Z]/.test(password) && /[a-z]/.test(password),
    digit: /[0-9]/.test(password),
  };
}

export function isStrongPassword(password: string): boolean {
  return Object.values(passwordRules(password)).every(Boolean);
}
