import { useEffect, useState } from 'react'
import look from '../../app/theme/look.module.css'
import { LabeledTextField } from '../../app/widgets/fields/LabeledTextField.tsx'
import { useKeptForm } from '../../app/widgets/fields/useKeptForm.ts'
import { pickPicture } from '../../app/widgets/pictures/pickPicture.ts'
import { Example } from '../Example.tsx'

export const title = 'Kept form'

interface HouseForm {
  title: string
  photos: readonly Blob[]
  page: number
}

export default function KeptForm() {
  const { form, change, changeHere, forget } = useKeptForm<HouseForm>('gallery', { title: '', photos: [], page: 1 })

  async function addPhoto(): Promise<void> {
    const photo = await pickPicture({ longestSide: 512, quality: 0.8 })
    if (photo) change(({ photos }) => ({ photos: [...photos, photo] }))
  }

  return (
    <Example name="useKeptForm: still there after a reload">
      <LabeledTextField label="العنوان" hint="فيلا" value={form.title} onChange={(text) => change({ title: text })} />
      <div style={{ display: 'flex', gap: 8 }}>
        {form.photos.map((photo, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: photos are only added
          <Photo key={index} photo={photo} />
        ))}
      </div>
      <button type="button" className={look.filledButton} onClick={() => void addPhoto()}>
        صورة أخرى
      </button>
      <button type="button" className={look.textButton} onClick={() => changeHere({ page: form.page + 1 })}>
        صفحة {form.page}
      </button>
      <button type="button" className={look.textButton} onClick={forget}>
        ابدأ من جديد
      </button>
    </Example>
  )
}

function Photo({ photo }: { photo: Blob }) {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    const url = URL.createObjectURL(photo)
    setAddress(url)
    return () => URL.revokeObjectURL(url)
  }, [photo])
  return <img src={address} alt="صورة المنزل" width={96} height={64} style={{ objectFit: 'cover' }} />
}
