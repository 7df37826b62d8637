import { assertFreshBuild } from '../scripts/buildStamp'

/** APP_DIR names another build on purpose. */
export default function setup() {
  if (!process.env.APP_DIR) assertFreshBuild('h5')
}
