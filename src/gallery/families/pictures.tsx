/*
 * Shows a zoomable picture inside a sideways scrolling pager, and a button that picks a picture
 * and previews it. The pager turns three fixed addresses into slides, and the middle one is there
 * to bring up the failure view. The picked picture is held in the state of its own small
 * component, so choosing one does not render the pager again.
 */
import { type ReactNode, useState } from 'react'
import housePicture from '../../../backend/demo/pictures/algiers-casbah-1.webp'
import { showSuccessSnackBar } from '../../app/messages/snackBars.ts'
import look from '../../app/theme/look.module.css'
import { ProgressRing } from '../../app/widgets/ProgressRing.tsx'
import { pickPicture } from '../../app/widgets/pictures/pickPicture.ts'
import { ZoomablePicture } from '../../app/widgets/pictures/ZoomablePicture.tsx'
import { Example } from '../Example.tsx'

export const title = 'Pictures'

/**
 * The viewer gets absolute addresses: '/missing.webp' becomes the page's origin followed by that
 * path. The first and last entries are equal, so an address could not serve as a unique key for
 * its slide.
 */
const addresses = [housePicture, '/missing.webp', housePicture].map((path) => new URL(path, location.href).href)

export default function Pictures() {
  return (
    <>
      <Example name="ZoomablePicture in a pager: whole, missing, whole">
        <div
          data-testid="pager"
          style={{ display: 'flex', height: 300, overflowX: 'auto', scrollSnapType: 'x mandatory', background: '#000' }}
        >
          {addresses.map((address, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the pictures never change places
            <Slide key={index}>
              <ZoomablePicture
                address={address}
                label="القصبة"
                loading={<ProgressRing size={40} color="var(--primary)" />}
                failed={<p style={{ color: 'var(--error)' }}>فشل تحميل الصورة</p>}
                onTap={() => showSuccessSnackBar('لمسة')}
                onFlingDown={() => showSuccessSnackBar('سحب إلى الأسفل')}
              />
            </Slide>
          ))}
        </div>
      </Example>
      <Example name="pickPicture">
        <PictureChoice />
      </Example>
    </>
  )
}

function PictureChoice() {
  const [address, setAddress] = useState('')

  async function pick(): Promise<void> {
    const picture = await pickPicture({ longestSide: 512, quality: 0.8 })
    // A pick that yields nothing leaves the earlier picture in place.
    if (picture) setAddress(URL.createObjectURL(picture))
  }

  return (
    <>
      <button type="button" className={look.filledButton} onClick={() => void pick()}>
        اختر صورة
      </button>
      {address && <img src={address} alt="الصورة المختارة" style={{ maxWidth: '100%' }} />}
    </>
  )
}

/**
 * The basis of 100% without shrinking makes each slide as wide as the pager; otherwise the three
 * would squeeze into one row. The snap stop keeps a fast swipe from passing over a slide.
 */
const Slide = ({ children }: { children: ReactNode }) => (
  <div style={{ flex: '0 0 100%', scrollSnapAlign: 'start', scrollSnapStop: 'always' }}>{children}</div>
)
