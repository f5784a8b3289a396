import googleLogo from '../../../assets/images/google_logo.svg'
import { TurningBorderButton } from './TurningBorderButton.tsx'

const hues = ['#4285F4', '#EA4335', '#FBBC05', '#34A853']

export const GoogleSignInButton = ({ isBusy, onTap }: { isBusy: boolean; onTap: () => void }) => (
  <TurningBorderButton hues={hues} borderWidth={1.5} glow="rgb(0 0 0 / 12%)" isBusy={isBusy} onClick={onTap}>
    <img src={googleLogo} alt="" width={22} height={22} />
    تسجيل الدخول عبر Google
  </TurningBorderButton>
)
