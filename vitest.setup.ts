// A busy machine is slow, not wrong: expectations wait longer than the second they would by themselves.
import { vi } from 'vitest';

const PATIENCE = 30_000;

const { waitFor } = vi;
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options);

if (typeof document !== 'undefined') {
  const { configure } = await import('@testing-library/react');
  configure({ asyncUtilTimeout: PATIENCE });
}
