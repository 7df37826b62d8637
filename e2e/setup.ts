import { refuseOlder } from '../scripts/sources'

/** APP_DIR names another build on purpose. */
export default function setup() {
  if (!process.env.APP_DIR) refuseOlder('h5')
}
