import { useEffect, useState } from 'react'
import type { ListingPhoto } from './ListingPhoto.ts'

interface PhotoImageProps {
  photo: ListingPhoto
  alt: string
  className?: string
}

/** A photo that only the phone has so far. */
export function PhotoImage({ photo: { file }, alt, className }: PhotoImageProps) {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    const url = URL.createObjectURL(file)
    setAddress(url)
    return () => URL.revokeObjectURL(url)
  }, [file])
  return <img src={address} alt={alt} className={className} />
}
