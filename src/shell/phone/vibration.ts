import { ShellFailure, unavailable } from '../failure'
import { quiet } from '../quiet'
import { scriptable } from '../scriptable'

export const vibrate = scriptable('vibrate', async (kind: 'heavy' | 'medium' | 'light' = 'medium'): Promise<void> => {
  if (quiet.wanted) throw new ShellFailure('vibrate:fail recording')
  // Browsers refuse it before the first tap, and complain about being asked.
  if (navigator.userActivation?.hasBeenActive === false) throw new ShellFailure('vibrate:fail not allowed')
  if (!navigator.vibrate?.({ heavy: 60, medium: 30, light: 15 }[kind])) throw unavailable('vibrate')
})
